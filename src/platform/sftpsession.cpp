/*
 * Moves files to and from an SFTP server through libssh, under time limits. connect() builds a
 * link and logs in; from then on requests go through ask(), which sets a deadline around one
 * library call and hands a failure to fail(), which throws. A second thread holds the deadline and
 * shuts the socket when it passes, so that the waiting call returns with an error. A broken link
 * clears m_isConnected and leaves its reason in m_whyNot, and the next connect() starts with a new
 * one.
 */
#include "platform/sftpsession.h"

#include <fcntl.h>
#include <libssh/libssh.h>
#include <libssh/sftp.h>
#include <sys/socket.h>
#include <unistd.h>

#include <QScopeGuard>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <optional>
#include <thread>

#include "platform/text.h"
#include "platform/worker.h"

namespace {

constexpr qint64 sftpPiece = 32 * 1024;  // what every server takes
constexpr size_t piecesOnTheirWay = 64;

template <auto release>
struct Releases {
    void operator()(auto* object) const { release(object); }
};
template <class Pointer, auto release>
using SshOwned = std::unique_ptr<std::remove_pointer_t<Pointer>, Releases<release>>;
using SshKey = SshOwned<ssh_key, ssh_key_free>;
using SftpAttributes = SshOwned<sftp_attributes, sftp_attributes_free>;

// The library waits for an answer for ever, whatever time it was given. Shutting its socket ends the wait.
class SocketWatch {
public:
    using Time = std::chrono::steady_clock;

    SocketWatch(int socket, std::stop_token abandoned)
        : m_socket(fcntl(socket, F_DUPFD_CLOEXEC, 0)),
          m_onAbandon(abandoned, [this] { cut(); }),
          m_onEnd(applicationEnd(), [this] { cut(); }) {}

    // If the thread waits until second 30 and a call now asks for 31, it isn't woken: it finds the
    // 31 when it wakes at 30. A row of short calls therefore doesn't wake it each time.
    void cutAt(Time::time_point deadline) {
        std::lock_guard guard(m_lock);
        // A later deadline is found when the earlier one has come.
        if ((m_deadline = deadline) < m_waking) m_changed.notify_one();
    }
    void rest() { cutAt(Time::time_point::max()); }
    bool hasTimedOut() const { return m_hasTimedOut; }

private:
    struct Socket {
        const int number;
        ~Socket() { close(number); }
    };

    void cut() const { shutdown(m_socket.number, SHUT_RDWR); }
    void watch(std::stop_token stop) {
        std::unique_lock guard(m_lock);
        while (Time::now() < m_deadline) {
            m_waking = m_deadline;
            m_changed.wait_until(guard, stop, m_waking, [this] { return m_deadline < m_waking; });
            if (stop.stop_requested()) return;
        }
        // Set before the cut, so that whoever sees the call fail finds the timeout as its reason.
        // The thread ends here, and the flag stays set as long as the link exists.
        m_hasTimedOut = true;
        cut();
    }

    const Socket m_socket;  // a copy: the library closes its own when it likes
    std::mutex m_lock;
    std::condition_variable_any m_changed;
    Time::time_point m_deadline = Time::time_point::max(), m_waking = m_deadline;
    std::atomic<bool> m_hasTimedOut = false;
    // These come after the members they use. Destruction goes backwards: the thread is joined,
    // then the callbacks go, and the socket's number is closed last, when nothing here can shut it
    // any more.
    std::stop_callback<std::function<void()>> m_onAbandon, m_onEnd;
    std::jthread m_thread{[this](std::stop_token stop) { watch(stop); }};
};

SshKey publicKey(const QString& line) {
    const QList<QByteArray> words = line.simplified().toLatin1().split(' ');
    ssh_key key = nullptr;
    // The first word names the kind, the second is the key in base64, and a comment behind them is
    // ignored. With fewer words, or when the import fails, the caller gets an empty SshKey.
    if (words.size() >= 2) ssh_pki_import_pubkey_base64(words[1], ssh_key_type_from_name(words[0]), &key);
    return SshKey(key);
}

// A server has keys of several kinds, and shows the one that is asked for.
const char* algorithmsOf(const SshKey& key) {
    ssh_keytypes_e type = ssh_key_type(key.get());
    // An RSA key is called ssh-rsa, but that is also the name of its old SHA-1 signature. Servers
    // that refuse this one can sign with the same key under the two SHA-2 names, which are
    // preferred.
    return type == SSH_KEYTYPE_RSA ? "rsa-sha2-512,rsa-sha2-256,ssh-rsa" : ssh_key_type_to_char(type);
}

SftpSession::Entry entryOf(const QString& path, const SftpAttributes& attributes) {
    return {path.section(u'/', -1, -1, QString::SectionSkipEmpty), path,
            attributes->type == SSH_FILEXFER_TYPE_DIRECTORY, static_cast<qint64>(attributes->size)};
}

}  // namespace

struct SftpSession::Link {
    ~Link() {
        ssh_set_blocking(ssh, false);
        sftp_free(sftp);
        ssh_disconnect(ssh);
        ssh_free(ssh);
    }
    QString error() const {
        return watch && watch->hasTimedOut() ? u"服务器没有响应"_s : QString::fromUtf8(ssh_get_error(ssh));
    }
    bool isBroken() const {
        return watch->hasTimedOut() || !ssh_is_connected(ssh) || !ssh_channel_is_open(sftp->channel) ||
               ssh_channel_is_eof(sftp->channel);
    }

    // Closes a handle of the server at the end of the caller's scope, also after an error.
    template <class Handle>
    auto closing(Handle& handle, int (*close)(Handle), std::chrono::milliseconds patience) {
        // The handle is captured by reference, so a caller that has closed it and set it to null
        // is noticed here. The result of close is dropped, as an exception may be on its way.
        return qScopeGuard([=, this, &handle] {
            watch->cutAt(SocketWatch::Time::now() + patience);
            if (handle) close(handle);
            watch->rest();
        });
    }

    const ssh_session ssh = ssh_new();
    sftp_session sftp = nullptr;
    std::optional<SocketWatch> watch;
};

SftpSession::SftpSession(const Server& server) : m_server(server) {}

SftpSession::~SftpSession() = default;

void SftpSession::connect() {
    if (m_isConnected) return;
    m_link = std::make_unique<Link>();
    try {
        logIn();
        m_isConnected = true;
        m_whyNot.clear();
    } catch (const TransferError& error) {
        m_link.reset();
        m_whyNot = textOf(error);
        throw;
    }
}

void SftpSession::logIn() {
    if (m_server.host.isEmpty()) throw TransferError(u"未设置服务器地址"_s);
    SshKey known = publicKey(m_server.hostKey);
    if (!known) throw TransferError(u"未设置有效的服务器密钥"_s);

    Link& link = *m_link;
    auto expect = [&](bool isSo) {
        if (!isSo) throw TransferError(format(u"无法连接服务器（{0}）", link.error()));
    };
    auto set = [&](ssh_options_e option, const void* value) {
        expect(ssh_options_set(link.ssh, option, value) == SSH_OK);
    };
    const bool readsConfiguration = false;
    const int on = 1;
    const long never = 24 * 3600;  // seconds: the watch keeps the time
    set(SSH_OPTIONS_HOST, m_server.host.toUtf8().constData());
    set(SSH_OPTIONS_PORT, &m_server.port);
    set(SSH_OPTIONS_USER, m_server.account.toUtf8().constData());
    set(SSH_OPTIONS_HOSTKEYS, algorithmsOf(known));
    set(SSH_OPTIONS_PROCESS_CONFIG, &readsConfiguration);
    for (auto files : {SSH_OPTIONS_SSH_DIR, SSH_OPTIONS_KNOWNHOSTS, SSH_OPTIONS_GLOBAL_KNOWNHOSTS})
        set(files, "/dev/null");
    set(SSH_OPTIONS_NODELAY, &on);
    set(SSH_OPTIONS_TIMEOUT, &never);

    // Taken before the first step, so that connecting, the key exchange, the password and the
    // start of SFTP share one limit, 15 s by default.
    auto deadline = SocketWatch::Time::now() + m_server.toConnect;
    ssh_set_blocking(link.ssh, false);  // until there is a socket to watch
    int state = ssh_connect(link.ssh);
    expect(state != SSH_ERROR);
    link.watch.emplace(ssh_get_fd(link.ssh), m_abandoned.get_token());
    link.watch->cutAt(deadline);
    ssh_set_blocking(link.ssh, true);
    // The first call may have returned with the attempt still under way. The second, now blocking
    // and watched, goes on with it.
    expect(state == SSH_OK || ssh_connect(link.ssh) == SSH_OK);

    ssh_key shown = nullptr;
    expect(ssh_get_server_publickey(link.ssh, &shown) == SSH_OK);
    // Must come before the password is sent. The temporary SshKey frees the shown key once the
    // comparison is done.
    if (ssh_key_cmp(known.get(), SshKey(shown).get(), SSH_KEY_CMP_PUBLIC) != 0)
        throw TransferError(u"服务器密钥与设置的不符"_s);

    int answer = ssh_userauth_password(link.ssh, nullptr, m_server.password.toUtf8());
    if (answer == SSH_AUTH_DENIED || answer == SSH_AUTH_PARTIAL) throw TransferError(u"账号或密码错误"_s);
    expect(answer == SSH_AUTH_SUCCESS);
    link.sftp = sftp_new(link.ssh);
    expect(link.sftp && sftp_init(link.sftp) == SSH_OK);
    // Otherwise the login's deadline would cut the connection while it is idle.
    link.watch->rest();
}

void SftpSession::disconnect() {
    m_isConnected = false;
    m_link.reset();
}

void SftpSession::requireConnection() const {
    if (!m_isConnected)
        throw TransferError(u"SFTP未连接"_s + (m_whyNot.isEmpty() ? m_whyNot : u'：' + m_whyNot));
}

// One call of the library, which has failed when it gives no pointer or a number below 0.
template <class Call>
auto SftpSession::ask(const QString& path, Call call) {
    requireConnection();
    // The watch rests again as soon as the call returns, so time between calls doesn't count.
    // toProgress limits the wait for one call, not a whole transfer.
    m_link->watch->cutAt(SocketWatch::Time::now() + m_server.toProgress);
    auto result = call(m_link->sftp, path.toUtf8().constData());
    m_link->watch->rest();
    if constexpr (std::is_pointer_v<decltype(result)>) {
        if (!result) fail(path);
    } else {
        if (result < 0) fail(path);
    }
    return result;
}

void SftpSession::fail(const QString& path) {
    if (m_link->isBroken()) {
        // The link itself stays, since closing guards further up the stack still use it.
        m_isConnected = false;
        m_whyNot = format(u"与服务器的连接已中断（{0}）", m_link->error());
        throw TransferError(m_whyNot);
    }
    int code = sftp_get_error(m_link->sftp);
    if (code == SSH_FX_NO_SUCH_FILE || code == SSH_FX_NO_SUCH_PATH)
        throw PathNotFound(u"服务器上没有 "_s + path);
    throw TransferError(format(u"服务器未能处理 {0}（{1}）", path, m_link->error()));
}

bool SftpSession::exists(const QString& path) {
    try {
        entry(path);
        return true;
    } catch (const PathNotFound&) {
        return false;
    }
}

SftpSession::Entry SftpSession::entry(const QString& path) {
    return entryOf(path, SftpAttributes(ask(path, sftp_stat)));
}

QList<SftpSession::Entry> SftpSession::list(const QString& folder) {
    sftp_dir listing = ask(folder, sftp_opendir);
    auto closing = m_link->closing(listing, sftp_closedir, m_server.toProgress);
    const QString prefix = folder.endsWith(u'/') ? folder : folder + u'/';
    QList<Entry> entries;
    for (SftpAttributes next;;) {
        // sftp_readdir gives null at the end as well as on an error, and ask() would take either
        // for a failure. So the entry leaves through next, and the call returns a number that
        // tells the two apart.
        ask(folder, [&](sftp_session sftp, const char*) {
            next.reset(sftp_readdir(sftp, listing));
            return next || sftp_dir_eof(listing) ? SSH_OK : SSH_ERROR;
        });
        if (!next) return entries;
        QString name = QString::fromUtf8(next->name);
        bool isName =
            !name.isEmpty() && name != u"." && name != u".." && !name.contains(u'/') && !name.contains(u'\\');
        if (isName) entries += entryOf(prefix + name, next);
    }
}

void SftpSession::makeFolder(const QString& path) {
    try {
        ask(path, [](sftp_session sftp, const char* name) { return sftp_mkdir(sftp, name, 0777); });
    } catch (const TransferError&) {
        // mkdir also fails when the folder is already there. The connection is checked first, as
        // exists() would otherwise throw and hide the first error.
        if (!m_isConnected || !exists(path) || !entry(path).isFolder) throw;
    }
}

void SftpSession::remove(const QString& path) { ask(path, sftp_unlink); }

void SftpSession::rename(const QString& from, const QString& to) {
    ask(from, [&](sftp_session sftp, const char* name) { return sftp_rename(sftp, name, to.toUtf8()); });
}

void SftpSession::upload(SourceFile& file, const QString& path, const Progress& progress) {
    const QString unfinished = path + unfinishedEnding;
    try {
        send(file, unfinished, progress);
        // An existing file is touched only after this check, so a transfer that fails earlier
        // leaves it as it was.
        if (entry(unfinished).size != file.size()) throw TransferError(u"服务器上的文件不完整"_s);
        if (exists(path)) remove(path);  // the protocol can't rename over an existing file
        rename(unfinished, path);
    } catch (const TransferError&) {
        // The comma drops the result of unlink: the unfinished file may not exist, and an error
        // from here would replace the one that is rethrown.
        if (m_isConnected) ask(unfinished, [](auto... name) { return sftp_unlink(name...), SSH_OK; });
        throw;
    }
}

void SftpSession::send(SourceFile& file, const QString& path, const Progress& progress) {
    sftp_file remote =
        ask(path, [](auto... name) { return sftp_open(name..., O_WRONLY | O_CREAT | O_TRUNC, 0666); });
    auto closing = m_link->closing(remote, sftp_close, m_server.toProgress);
    // The library waits for the answer to each piece, so larger ones are faster. OpenSSH, and servers with
    // its extensions, take packets of 256 KiB.
    const bool takesMore = sftp_extension_supported(m_link->sftp, "posix-rename@openssh.com", "1");
    while (!file.atEnd()) {
        QByteArrayView piece = file.read(takesMore ? 3 * sftpPiece : sftpPiece);
        ask(path, [&](auto...) { return sftp_write(remote, piece.data(), piece.size()); });
        if (progress) progress(file.position(), file.size());
    }
    if (sftp_extension_supported(m_link->sftp, "fsync@openssh.com", "1"))
        ask(path, [&](auto...) { return sftp_fsync(remote); });
    // Closed here and not by the guard, because a failed close has to count as a failed upload.
    // The exchange sets remote to null first, so the guard doesn't close it again.
    ask(path, [&](auto...) { return sftp_close(std::exchange(remote, nullptr)); });
}

void SftpSession::download(const QString& path, const QString& file, const Progress& progress) {
    const qint64 size = entry(path).size;
    sftp_file remote = ask(path, [](auto... name) { return sftp_open(name..., O_RDONLY, 0); });
    auto closing = m_link->closing(remote, sftp_close, m_server.toProgress);
    WholeFile local(file);

    struct Request {
        qint64 offset, length;
        int id;
    };
    // Sends a request and returns without its data. The seek is needed because the library reads
    // at the handle's own offset, and asking for a missing rest goes back in the file.
    auto request = [&](qint64 offset, qint64 length) {
        sftp_seek64(remote, offset);
        return Request{offset, length,
                       ask(path, [&](auto...) { return sftp_async_read_begin(remote, length); })};
    };
    std::deque<Request> requests;
    QByteArray piece(sftpPiece, 0);
    for (qint64 asked = 0, received = 0; received < size;) {
        // A file of 70,000 bytes is asked for as 32,768, 32,768 and 4,464. Requests stay in file
        // order, so the front one starts at received and the local file is written from start to
        // end.
        for (; asked < size && requests.size() < piecesOnTheirWay; asked += sftpPiece)
            requests.push_back(request(asked, std::min(sftpPiece, size - asked)));
        auto [offset, length, id] = requests.front();
        requests.pop_front();
        int count = ask(path, [&](auto...) { return sftp_async_read(remote, piece.data(), length, id); });
        if (count == 0) throw TransferError(u"服务器上的文件不完整"_s);
        // A server may send less than was asked for. If 10,000 bytes of the piece at 65,536
        // arrive, the other 22,768 are requested from 75,536, at the front because they come next
        // in the file.
        if (count < length) requests.push_front(request(offset + count, length - count));
        local.write(QByteArrayView(piece).first(count));
        received += count;
        if (progress) progress(received, size);
    }
    local.commit();
}
