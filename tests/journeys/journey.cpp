/*
 * Runs the programs of a journey as child processes and talks to them in lines of text. The clinic
 * gets free ports and its own copy of the web files, and is ready once the server has printed that
 * it listens. The operator's application starts with the first command, and again with the next
 * one after it has ended. After each batch of commands it is told to say an agreed line; what it
 * prints before that is the answer.
 */
#include "journeys/journey.h"

#include <SQLiteCpp/SQLiteCpp.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/resource.h>

#include <QCoreApplication>
#include <QDir>
#include <QJsonDocument>
#include <QTcpServer>

#include "platform/folders.h"
#include "support/support.h"

static QString programs() { return QCoreApplication::applicationDirPath() + u'/'; }

static void copy(const QStringList& files, const QString& from, const QString& to) {
    QDir().mkpath(to);
    // QFile::copy does not overwrite, so a file that is already there stays as it is.
    for (const QString& file : files) QFile::copy(from + u'/' + file, to + u'/' + file);
}

// The test's own folder for pictures, empty at its start.
QString pictures() {
    // Worked out once in a process: the folder is named after the test that asks first, and
    // emptied only then.
    static const QString folder = [] {
        const auto* test = testing::UnitTest::GetInstance()->current_test_info();
        QDir folder(format(u"{0}../pictures/{1}.{2}", programs(), test->test_suite_name(), test->name()));
        folder.removeRecursively();
        folder.mkpath(u"."_s);
        // canonicalPath is empty for a folder that does not exist, so it has to be made first.
        return folder.canonicalPath();
    }();
    return folder;
}

QString Program::start(const QString& name, const QStringList& arguments, const QString& file) {
    auto environment = QProcessEnvironment::systemEnvironment();
    environment.insert(u"XDG_RUNTIME_DIR"_s, testFolder());      // Qt complains without one
    environment.insert(u"ASAN_OPTIONS"_s, u"detect_leaks=0"_s);  // the software renderer leaves its textures
    m_process.setProcessEnvironment(environment);
    m_process.setWorkingDirectory(pictures());
    m_process.setProcessChannelMode(QProcess::ForwardedErrorChannel);
    // Runs in the child before the program is loaded, and both settings outlast that. The child is
    // killed when the test dies, so none is left behind. With SIGXFSZ ignored, a write beyond the
    // limit of fillDisk fails instead of ending the program.
    m_process.setChildProcessModifier([] {
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        signal(SIGXFSZ, SIG_IGN);
    });
    QString output = file.isEmpty() ? file : pictures() + u'/' + file;
    // With an empty name the output stays in the pipe, where linesUntil and hasPrinted read it. A
    // file is appended to, so lines from before a restart remain.
    m_process.setStandardOutputFile(output, QIODevice::Append);
    m_process.start(programs() + name, arguments);
    return output;
}

void Program::write(const QString& lines) {
    m_process.waitForStarted(-1);
    m_process.write(lines.toUtf8());
    // write only fills a buffer of QProcess; this passes the bytes on without an event loop.
    m_process.waitForBytesWritten(0);
}

QStringList Program::linesUntil(const QString& beginning) {
    QStringList lines;
    for (;;) {
        while (m_process.canReadLine()) {
            lines += QString::fromUtf8(m_process.readLine()).chopped(1);
            if (lines.last().startsWith(beginning)) return lines;
        }
        // There is no time limit. False means that the program has ended, so the last line may
        // lack the beginning, and callers have to check.
        if (!m_process.waitForReadyRead(-1)) return lines;
    }
}

// Does not wait for output. The lines before a match are lost, and without a match all that were
// there.
bool Program::hasPrinted(const QString& beginning) {
    m_process.waitForReadyRead(0);
    while (m_process.canReadLine())
        if (QString::fromUtf8(m_process.readLine()).startsWith(beginning)) return true;
    return false;
}

int Program::finish() {
    m_process.closeWriteChannel();
    m_process.waitForFinished(-1);
    // A crash gives -1, so it cannot be taken for the exit code 0.
    return m_process.exitStatus() == QProcess::NormalExit ? m_process.exitCode() : -1;
}

void Program::stop() {
    m_process.kill();
    m_process.waitForFinished(-1);
}

void Program::freeze(bool isFrozen) {
    kill(static_cast<pid_t>(m_process.processId()), isFrozen ? SIGSTOP : SIGCONT);
}

void Program::fillDisk(bool isFull) {
    // Only the soft limit falls to 0. The hard one stays unlimited, so the limit can be lifted
    // again. It concerns files, not pipes or sockets.
    const rlimit size{isFull ? 0 : RLIM_INFINITY, RLIM_INFINITY};
    ASSERT_EQ(prlimit(static_cast<pid_t>(m_process.processId()), RLIMIT_FSIZE, &size, nullptr), 0);
}

// Four free ports in a row, for the server, its files and the devices of two tablets. They lie below those
// that the system gives to clients: a server that was stopped finds its own free again. Tests that run at the
// same time begin at different ones.
static int freePorts() {
    constexpr int each = 4;
    auto isFree = [](int port) { return QTcpServer().listen(QHostAddress::LocalHost, port); };
    // Process 12345 begins at 10000 + 2345 * 4 = 19380. The highest block to begin with ends at
    // 29999, and steps of four keep the blocks apart.
    int port = 10'000 + static_cast<int>(QCoreApplication::applicationPid() % 5'000) * each;
    while (!isFree(port) || !isFree(port + 1) || !isFree(port + 2) || !isFree(port + 3)) port += each;
    return port;
}

Clinic::Clinic(const QStringList& trouble) : port(freePorts()), folder(testFolder() + u"/clinic"_s) {
    QString www = programs() + u"../www"_s;
    // copy takes the files of one folder and not those below it, so the subfolder is named as
    // well.
    for (const QString& part : {u""_s, u"/MENDA2/read"_s})
        copy(QDir(www + part).entryList(QDir::Files), www + part, folder + u"/www"_s + part);
    start(trouble);
}

void Clinic::start(const QStringList& trouble) {
    m_server.start(u"clinic-server"_s,
                   QStringList{u"--port"_s, QString::number(port), u"--data"_s, folder} + trouble);
    m_server.linesUntil(u"The clinic server listens"_s);
    // linesUntil also returns when the server has ended without the line, hence the question.
    if (!m_server.isRunning()) throw std::runtime_error("There is no clinic server");
}

void Clinic::change(const char* statement) const {
    // The running server has the same database open, so a locked one is waited for up to 1000
    // milliseconds.
    SQLite::Database((folder + u"/clinic.db"_s).toStdString(), SQLite::OPEN_READWRITE, 1000).exec(statement);
}

Operator::Operator(const Clinic& clinic, int tablet)
    : folder(testFolder() + u"/tablet"_s + (tablet == 1 ? QString() : QString::number(tablet))),
      m_clinic(clinic) {
    settings[u"Url"_s] = clinic.address(u"Configuration.scf"_s);
    // Tablet 1 gets port + 2 and tablet 2 port + 3, the last of the four reserved ports, so there
    // is no room for a third.
    settings[u"devicePort"_s] = clinic.port + 1 + tablet;
    copy({u"apkB"_s, u"firmwareC"_s}, clinic.folder + u"/www"_s, folder + u"/files/AppData"_s);
}

QStringList Operator::does(const QString& commands) {
    // Settings are written at each start, so a test can change them until its first command, or
    // between a kill and the next one.
    if (!m_tablet.isRunning()) {
        QString file = folder + u"/settings.json"_s;
        writeWhole(file, QJsonDocument(settings).toJson());
        m_tablet.start(u"drive"_s, {u"--data"_s, folder, u"--settings"_s, file, u"--clinic"_s,
                                    format(u"127.0.0.1:{0}", m_clinic.port), u"-"_s});
    }
    static const QString done = u"That is done."_s;
    m_tablet.write(commands + u"\nsay "_s + done + u'\n');
    QStringList lines = m_tablet.linesUntil(done);
    // takeLast also removes the agreed line from the answer. If it is not the last one, the
    // application ended before it had done everything.
    if (lines.isEmpty() || lines.takeLast() != done)
        throw std::runtime_error("The application ended; see " + pictures().toStdString());
    return lines;
}

void Operator::logsIn(const QString& password, const QString& account) {
    does(format(u"type {0}AccountInput {2}\ntype {0}PasswordInput {1}\npress {0}LoginBt",
                "Canvas/AccountPanel/", password, account));
}

void Operator::leaves() {
    bool wasThere = m_tablet.isRunning();
    // An application that is not running counts as having left; a running one must end with exit
    // code 0.
    EXPECT_TRUE(!wasThere || m_tablet.finish() == 0);
}

bool Operator::leavesBy(const QString& commands) {
    static const QString stillThere = u"It is still there."_s;
    // The application gets 60 frames to end by itself. If it still prints the line after them, the
    // commands did not make it leave.
    m_tablet.write(commands + u"\nframes 60\nsay "_s + stillThere + u'\n');
    bool ended = !m_tablet.linesUntil(stillThere).contains(stillThere);
    m_tablet.finish();
    return ended;
}
