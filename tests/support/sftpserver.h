/*
 * Runs an SFTP server as a child process for as long as the object lives. The constructor waits
 * until the log names the port, then reads the password and the host key from the server's folder.
 * Tests hand these to a client through enterIn or deploy, and look at the transferred files
 * directly on the disk.
 */
#pragma once

#include <signal.h>
#include <sys/prctl.h>

#include <QCoreApplication>
#include <QDirIterator>
#include <QProcess>
#include <QRegularExpression>

#include "core/deployment.h"
#include "platform/folders.h"
#include "platform/text.h"

// The SFTP server of peers/ on a free port. With "--bwlimit 100k" a transfer lasts, with "-vv" its log tells
// of each password that it gets.
class SftpServer {
public:
    explicit SftpServer(const QString& folder, const QStringList& options = {}) : m_folder(folder) {
        QDir().mkpath(folder);
        m_process.setStandardErrorFile(folder + u"/log"_s);
        // This runs in the child before the server starts: the system kills it when its parent
        // ends, even if the destructor never runs.
        m_process.setChildProcessModifier([] { prctl(PR_SET_PDEATHSIG, SIGKILL); });
        m_process.start(QCoreApplication::applicationDirPath() + u"/sftp-server"_s,
                        QStringList{folder, u"0"_s} + options);
        const QRegularExpression listening(uR"(listening on 127.0.0.1:(\d+)\n)"_s);
        // Without the line in the log the captured text is empty and the port 0, so the loop goes
        // on, looking again after at most 5 ms. A server that has ended throws instead of waiting
        // forever.
        while (!(port = listening.match(log()).captured(1).toInt()))
            if (m_process.waitForFinished(5) || m_process.state() == QProcess::NotRunning)
                throw std::runtime_error("There is no SFTP server: " + log().toStdString());
        password = textOf(u"password"_s).trimmed();
        hostKey = textOf(u"key.pub"_s);
    }
    ~SftpServer() { dies(); }

    // May be called by a test and again by the destructor. The kill also ends a server that
    // freezes() has stopped.
    void dies() {
        m_process.kill();
        m_process.waitForFinished(-1);
    }
    // The process stays, with its connections open, but answers nothing more.
    void freezes() const { kill(static_cast<pid_t>(m_process.processId()), SIGSTOP); }

    template <class Settings>
    void enterIn(Settings& settings) const {
        settings[u"sftpHost"_s] = u"127.0.0.1"_s;
        settings[u"sftpPort"_s] = port;
        settings[u"sftpPassword"_s] = password;
        settings[u"sftpHostKey"_s] = hostKey;
    }
    void deploy() const {  // in this process
        Deployment::set("sftpHost", u"127.0.0.1"_s);
        Deployment::set("sftpPort", port);
        Deployment::set("sftpPassword", password);
        Deployment::set("sftpHostKey", hostKey);
    }

    QString log() const { return textOf(u"log"_s); }
    // The remote path begins with a slash: "/a/b" lies in files/a/b below the folder.
    QString pathOf(const QString& remote) const { return m_folder + u"/files"_s + remote; }
    void holds(const QString& remote, const QByteArray& content) const {
        QDir().mkpath(QFileInfo(pathOf(remote)).path());
        writeWhole(pathOf(remote), content);
    }
    QStringList files() const {  // all, as a client names them
        QStringList all;
        for (QDirIterator each(pathOf({}), QDir::Files | QDir::Hidden, QDirIterator::Subdirectories);
             each.hasNext();)
            all += each.next().sliced(pathOf({}).size());
        // The iterator promises no order, so sorting makes the list comparable.
        all.sort();
        return all;
    }

    int port = 0;
    QString password;
    QString hostKey;

private:
    QString textOf(const QString& name) const {
        QFile file(m_folder + u'/' + name);
        return file.open(QIODevice::ReadOnly) ? QString::fromUtf8(file.readAll()) : QString();
    }

    const QString m_folder;
    QProcess m_process;
};
