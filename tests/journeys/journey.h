#pragma once

#include <gtest/gtest.h>

#include <QJsonObject>
#include <QProcess>

#include "platform/text.h"

// Journeys: the real programs over real sockets, on ports and in folders of the test's own.
//
//     TEST(Link, ComesBackWithTheServer) {
//         Clinic clinic;
//         Operator wang(clinic);
//         wang.logsIn();
//         clinic.stop();
//         wang.does(u"wait TopCanvas/NetWarnPanel"_s);
//         clinic.start();
//         wang.does(u"gone TopCanvas/NetWarnPanel"_s);
//     }
//
// A journey ends at the first command that fails. Its pictures stand in build/PRESET/pictures/SUITE.TEST/.

// The common dialog: "Title", "ContentText", "CloseButton" and "group/SureButton" stand below it.
inline const QString dialog = u"TopCanvas/TipPanel/BgUpFrame/"_s;

// One of our programs. It ends with the test at the latest.
class Program {
public:
    ~Program() { stop(); }
    void start(const QString& name, const QStringList& arguments);
    bool isRunning() const { return m_process.state() == QProcess::Running; }

    // What it prints up to that line, or until it ends.
    QStringList linesUntil(const QString& beginning);
    bool hasPrinted(const QString& beginning);  // since the last line that was looked for
    void write(const QString& lines) { m_process.write(lines.toUtf8()); }
    int finish();  // closes its input and gives its status
    void stop();   // at once

private:
    QProcess m_process;
};

// The clinic's server. Its database, and what it serves over HTTP from the folder "www", last as long as the
// test.
class Clinic {
public:
    explicit Clinic(const QStringList& trouble = {});  // --refuse, --delay MS, --lose N
    void start(const QStringList& trouble = {});       // again, on the same port
    void stop() { m_server.stop(); }
    void change(const char* statement) const;  // its database, also while it runs

    QString address(const QString& file) const { return format(u"http://127.0.0.1:{0}/{1}", port + 1, file); }

    const int port;
    const QString folder;

private:
    Program m_server;
};

// A person at a tablet, whose data lasts as long as the test. It has the packages for devices already, so
// that nothing stands between its start and the login.
class Operator {
public:
    explicit Operator(const Clinic& clinic);
    ~Operator() { leaves(); }

    // Works the application with the commands of src/app/script.h, and starts it when it isn't running. Time
    // stands still for it between two calls. Gives the lines that the commands print.
    QStringList does(const QString& commands);
    void logsIn(const QString& password = u"shiguang"_s);  // that is, tries to
    void leaves();                                         // ends the application
    bool leavesBy(const QString& commands);                // with what it offers for that; false: it goes on

    const QString folder;
    QJsonObject settings;  // the clinic's, as the next start reads them

private:
    const Clinic& m_clinic;
    Program m_tablet;
};
