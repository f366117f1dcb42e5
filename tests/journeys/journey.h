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

inline const QString tabs = u"Canvas/M_CommonPanel/DownImg/"_s;

QString pictures();  // the folder of this journey's pictures

// One of our programs. It ends with the test at the latest.
class Program {
public:
    ~Program() { stop(); }
    // With a file, what it prints goes there, among the test's pictures; gives the file's path.
    QString start(const QString& name, const QStringList& arguments, const QString& file = {});
    bool isRunning() const { return m_process.state() == QProcess::Running; }
    qint64 processId() const { return m_process.processId(); }

    // What it prints up to that line, or until it ends.
    QStringList linesUntil(const QString& beginning);
    bool hasPrinted(const QString& beginning);  // since the last line that was looked for
    void write(const QString& lines);
    int finish();  // closes its input and gives its status
    void stop();   // at once
    void freeze(bool isFrozen);
    void fillDisk(bool isFull);  // it can write to no file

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
    QString ask(const QString& query) const;   // the values of all rows, with a blank between them
    // In place of the patient's plan: "traintype=11 sumtime=60 picsize=3" for each item, in their order.
    void prescribe(int patient, const QStringList& items) const;

    QString address(const QString& file) const { return format(u"http://127.0.0.1:{0}/{1}", port + 1, file); }

    const int port;
    const QString folder;

private:
    Program m_server;
};

// A training device that looks for the clinic's tablet. Unless it has other options it holds each step: the
// patient answers nothing, and no time ends it.
class Device {
public:
    explicit Device(const Clinic& clinic, const QString& options = u"--hold"_s, int number = 1);
    void start();  // again
    void dies() { m_program.stop(); }
    void freezes(bool isFrozen) { m_program.freeze(isFrozen); }  // with its link open
    // Ends the step that the device holds: a check with these findings, as JSON, or without any with those of
    // healthy eyes.
    void finishes(const QString& findings = {}) { m_program.write(u"finish "_s + findings + u'\n'); }
    // Shows the device's own choice of trainings, or the game again.
    void togglesItsChoice() { m_program.write(u"choice\n"_s); }
    void losesItsLink() { m_program.write(u"cut\n"_s); }

    // Of its lines: "begins TYPE GAME for PATIENT", "< REQ_name {json}" for what it hears, "> RESP_name
    // {json}".
    QString next(const QString& beginning);  // after the last one that was found; null: there is none yet
    QStringList all(const QString& beginning) const;

    const QString name;

private:
    QStringList m_arguments;
    QString m_output;
    qsizetype m_found = 0;
    Program m_program;
};

// A person at a tablet, whose data lasts as long as the test. The tablet has the packages for devices
// already, so that nothing stands between its start and the login.
class Operator {
public:
    explicit Operator(const Clinic& clinic, int tablet = 1);  // devices look for tablet 1
    ~Operator() { leaves(); }

    // Works the application with the commands of src/script/script.h, and starts it when it isn't running.
    // Between two calls, time stands still for the application. Gives the lines that the commands print.
    QStringList does(const QString& commands);
    void logsIn(const QString& password = u"shiguang"_s,
                const QString& account = u"wang.yi"_s);  // that is, tries to
    void leaves();                                       // ends the application
    bool leavesBy(const QString& commands);              // by these commands; false: it still runs
    void isKilled() { m_tablet.stop(); }
    void hasAFullDisk(bool isFull) { m_tablet.fillDisk(isFull); }
    qint64 processId() const { return m_tablet.processId(); }
    QString ask(const QString& query) const;  // the tablet's database

    // Lets the application run, and looks again after so many frames.
    void waitsUntil(const QString& what, const std::function<bool()>& isSo, int frames = 3);
    QString waitsFor(Device& device, const QString& beginning);  // its next line that begins so

    // On the control board. The first five patients can be bound, and have the numbers of their rows. Each
    // gives the path of the device's card with a "/" behind it; the starts return when the device shows its
    // first state.
    QString findsCard(const Device& device);
    // Presses this button in the patient's row, binds the patient to the device, and presses play.
    QString binds(int patient, const QString& button, const Device& device);
    QString startsTraining(int patient, Device& device);
    QString choosesChecks(int patient, const Device& device, const QList<int>& checks);
    QString startsExamination(int patient, Device& device, const QList<int>& checks);
    void opensLiveView(const QString& card);

    const QString folder;
    QJsonObject settings;  // the clinic's, as the next start reads them

private:
    const Clinic& m_clinic;
    Program m_tablet;
};
