/*
 * Times a login through two child processes: a clinic server that runs through all iterations, and
 * a tablet that is started anew in each. The tablet follows a script that says "begin" just before
 * the press of the button and "end" once the row of patients is there. This program waits for
 * these lines and takes the time between them, so start and typing don't count.
 */
#include <benchmark/benchmark.h>

#include <QCoreApplication>
#include <QDir>
#include <QElapsedTimer>
#include <QProcess>
#include <QTcpServer>

#include "goals.h"
#include "platform/folders.h"
#include "platform/text.h"

namespace {

// One of our programs, which tells by a line how far it is.
struct Program : QProcess {
    Program(const QString& name, const QStringList& arguments) {
        // Errors of the child show up among ours, while its standard output stays readable for
        // hasLine.
        setProcessChannelMode(ForwardedErrorChannel);
        start(QCoreApplication::applicationDirPath() + u'/' + name, arguments);
    }
    ~Program() override {
        // Waits for the end of the killed process, so the next iteration doesn't meet the tablet
        // of the last one.
        kill();
        waitForFinished();
    }
    // Uses up the lines as far as the match, so a later call sees only what follows. False if the
    // program ends or stays silent for the 30 seconds that waitForReadyRead allows by default.
    bool hasLine(const QByteArray& beginning) {
        while (canReadLine() || waitForReadyRead())
            if (readLine().startsWith(beginning)) return true;
        return false;
    }
};

// Listening without a port lets the system choose a free one. The server closes on return, which
// releases it for the clinic server.
int freePort() {
    QTcpServer server;
    server.listen(QHostAddress::LocalHost);
    return server.serverPort();
}

void copy(const QStringList& served, const QString& folder) {
    // QFile::copy makes no folders, and it leaves a file that is already there as it is.
    QDir().mkpath(folder);
    for (const QString& file : served)
        QFile::copy(QCoreApplication::applicationDirPath() + u"/../www/"_s + file, folder + file);
}

// From the press of the login button to the first patients, with a clinic server on this machine.
void login(benchmark::State& state) {
    int port = freePort();
    QString folder = Folders::temporary(), settings = folder + u"/settings.json"_s,
            script = folder + u"/login.drive"_s;
    // The update check finds the packages for devices already there.
    QStringList packages = {u"apkB"_s, u"firmwareC"_s};
    copy(packages + QStringList(u"Configuration.scf"_s), folder + u"/clinic/www/"_s);
    copy(packages, folder + u"/tablet/files/AppData/"_s);
    // The settings name the port after the one that the clinic server gets as its argument.
    writeWhole(settings, format(u"{\"Url\": \"http://127.0.0.1:{0}/Configuration.scf\"}", port + 1).toUtf8());
    writeWhole(script,
               "type Canvas/AccountPanel/AccountInput wang.yi\n"
               "type Canvas/AccountPanel/PasswordInput shiguang\n"
               "say begin\n"
               "press Canvas/AccountPanel/LoginBt\n"
               "wait Canvas/UserMainPanel/WhiteBgImg/ToolContent/Row\n"
               "say end\n");

    Program clinic(u"clinic-server"_s,
                   {u"--port"_s, QString::number(port), u"--data"_s, folder + u"/clinic"_s});
    bool isUp = clinic.hasLine("The clinic server listens");
    for (auto _ : state) {
        Program tablet(u"drive"_s, {u"--data"_s, folder + u"/tablet"_s, u"--settings"_s, settings,
                                    u"--clinic"_s, format(u"127.0.0.1:{0}", port), script});
        bool begins = tablet.hasLine("begin");
        QElapsedTimer time;
        time.start();
        // The wait for "end" happens inside this condition, with the clock running. It is skipped
        // if the server or the script didn't get that far.
        if (!isUp || !begins || !tablet.hasLine("end")) return state.SkipWithError("nobody could log in");
        state.SetIterationTime(static_cast<double>(time.nsecsElapsed()) * 1e-9);
    }
}
BENCHMARK(login)->Iterations(10)->Unit(benchmark::kMillisecond)->UseManualTime();
AddGoal loginGoal({"from the login to the list of patients, of 0.2 s", "login", nullptr, 0.2, 1});

}  // namespace
