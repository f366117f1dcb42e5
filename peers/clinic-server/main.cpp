// The program clinic-server: its options, and what it says when it is ready.

#include <QCoreApplication>
#include <cstdio>

#include "clinic-server/clinicserver.h"
#include "clinic-server/fileserver.h"
#include "clinic-server/firstdata.h"
#include "core/deployment.h"
#include "platform/commandline.h"
#include "platform/folders.h"
#include "platform/log.h"

// What a clinic has changed is its secret: only the packaged password and code are told.
static Routine announce(SQLiteAsyncHelper& database, int port, QString packagedPassword,
                        QString packagedCode) {
    try {
        // firstAccount runs as one transaction, so a database that fails halfway isn't left with
        // part of the first data.
        SqlRow account = co_await database.TransactionAsync(firstAccount);
        QString line = format(u"The clinic server listens on 127.0.0.1:{0}. Log in as {1}", port,
                              account[u"account"].text());
        if (account[u"password"].text() == packagedPassword)
            line += u" with the password "_s + packagedPassword;
        if (Deployment::text("verificationCode") == packagedCode)
            line += format(u". The verification code is {0}, the phone number {1}", packagedCode,
                           account[u"telphone"].text());
        std::printf("%s.\n", qUtf8Printable(line));
        // Output to a pipe is buffered in blocks. Without the flush, a program that waits for this
        // line would not see it while the server runs.
        std::fflush(stdout);
    } catch (const SqlFailed& failure) {
        giveUp(u"The database can't be used: "_s + failure.reason);
    }
}

int main(int argc, char** argv) {
    QCoreApplication application(argc, argv);
    setConsoleLevel(LogKind::Warning);

    CommandLine options({{u"port"_s, {}, u"N"_s},
                         {u"data"_s, {}, u"DIR"_s},
                         {u"settings"_s, {}, u"FILE"_s},
                         {u"registration"_s, {}},
                         {u"lose"_s, {}, u"N"_s, u"0"_s},
                         {u"delay"_s, {}, u"MS"_s, u"0"_s},
                         {u"refuse"_s, {}}},
                        {u"port"_s, u"data"_s},
                        u"clinic-server --port N --data DIR [--settings FILE] [--registration] "
                        u"[--lose N] [--delay MS] [--refuse]"_s);
    // The cast loses nothing, because the limits passed below all fit an int.
    auto number = [&](const QString& name, int least, int most) {
        return static_cast<int>(options.number(name, least, most));
    };
    // The highest port is left out because the files need the one after it: 65534 goes with 65535.
    int port = number(u"port"_s, 1, 65534);
    constexpr int unlimited = std::numeric_limits<int>::max();
    Trouble trouble{number(u"lose"_s, 0, unlimited), number(u"delay"_s, 0, unlimited),
                    options.isSet(u"refuse"_s)};

    // These have to be read before the settings are loaded. Afterwards the same names give the
    // clinic's own values, and announce could not tell a packaged value from a changed one.
    QString packagedPassword = Deployment::text("operatorPassword");
    QString packagedCode = Deployment::text("verificationCode");
    try {
        Deployment::load(options.value(u"settings"_s));
    } catch (const std::runtime_error& error) {
        giveUp(QString::fromUtf8(error.what()));
    }

    // The files are served on the next port: the version configuration, packages and articles.
    QString data = options.value(u"data"_s);
    Folders::setRoot(data);
    // Declared before the server that is given it, so that it is destroyed after it.
    SQLiteAsyncHelper database(data + u"/clinic.db"_s);
    ClinicServer server(database, trouble, options.isSet(u"registration"_s));
    FileServer files(data + u"/www"_s);
    // Both ports are claimed before the database is initialised, so a port in use is reported
    // first. With --port 8000 the files are on 8001.
    if (!server.listen(port)) giveUp(format(u"Port {0} can't be used.", port));
    if (!files.listen(port + 1)) giveUp(format(u"Port {0} can't be used.", port + 1));
    database.Init({}, false, true);
    // The line about being ready is started only now, when both ports listen. The event loop of
    // exec then serves the requests.
    start(server, announce(database, port, packagedPassword, packagedCode));
    return application.exec();
}
