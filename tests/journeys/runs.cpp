// Examinations and trainings in journeys.

#include <SQLiteCpp/SQLiteCpp.h>

#include <QDirIterator>
#include <QRegularExpression>

#include "journeys/journey.h"
#include "support/support.h"

// Every call opens its own connection and waits up to 5000 ms for a lock, as the tablet or the
// server may be writing. It can also write, so the tests change data through it. Only one
// statement fits in a query, since SQLite prepares just the first.
static QString valuesOf(const QString& file, const QString& query) {
    SQLite::Database database(file.toStdString(), SQLite::OPEN_READWRITE, 5000);
    SQLite::Statement rows(database, query.toStdString());
    QStringList values;
    // The step is also what carries out an UPDATE or DELETE, which has no rows and gives an empty
    // text. A NULL becomes an empty value between the spaces.
    while (rows.executeStep())
        for (int i = 0; i < rows.getColumnCount(); ++i)
            values += QString::fromUtf8(rows.getColumn(i).getText());
    return values.join(u' ');
}

QString Clinic::ask(const QString& query) const { return valuesOf(folder + u"/clinic.db"_s, query); }

QString Operator::ask(const QString& query) const {
    // The first database found below the folder is taken, so the tablet must keep just one there.
    return valuesOf(QDirIterator(folder, {u"*.db"_s}, QDir::Files, QDirIterator::Subdirectories).next(),
                    query);
}

// The old plan goes first, so the items are the whole plan afterwards, with places counted from 1.
void Clinic::prescribe(int patient, const QStringList& items) const {
    ask(format(u"DELETE FROM kdvex_peopletrain WHERE peopleid = {0}", patient));
    for (int place = 0; const QString& item : items) {
        ask(format(u"INSERT INTO kdvex_peopletrain (peopleid, sort) VALUES ({0}, {1})", patient, ++place));
        // An item becomes the list of a SET: "traintype=41 sumtime=300" turns into
        // "traintype=41,sumtime=300". A value therefore can't contain a space.
        ask(format(u"UPDATE kdvex_peopletrain SET {0} WHERE peopleid = {1} AND sort = {2}",
                   item.simplified().replace(u' ', u','), patient, place));
    }
}

Device::Device(const Clinic& clinic, const QString& options, int number)
    : name(format(u"{0}号训练仪", number)),
      m_arguments(format(u"--mac 00:0{0} --name {1} --from 127.0.0.{2} --tablet 127.0.0.1:{3} --app 99 "
                         u"--firmware 99 --choice-seconds 0 {4}",
                         number, name, number + 1, clinic.port + 2, options)
                      .split(u' ', Qt::SkipEmptyParts)) {
    start();
}

void Device::start() { m_output = m_program.start(u"training-device"_s, m_arguments, name + u".log"_s); }

static QStringList linesOf(const QString& file) {
    QStringList lines = QString::fromUtf8(contentOf(file)).split(u'\n');
    // After a final line break this last piece is empty, so no whole line is lost. Even an empty
    // file gives one piece to remove.
    lines.removeLast();  // it isn't whole yet
    return lines;
}

// The search goes on behind the line found last, so a line is returned once at most, and lines
// passed over don't come back. Without a match the place stays, and a null text is returned.
QString Device::next(const QString& beginning) {
    const QStringList lines = linesOf(m_output);
    for (qsizetype i = m_found; i < lines.size(); ++i) {
        if (!lines[i].startsWith(beginning)) continue;
        m_found = i + 1;
        return lines[i];
    }
    return {};
}

QStringList Device::all(const QString& beginning) const {
    // The beginning is escaped and anchored, so it is taken literally and only at the start of a
    // line. What next() has passed is included.
    return linesOf(m_output).filter(QRegularExpression(u'^' + QRegularExpression::escape(beginning)));
}

void Operator::waitsUntil(const QString& what, const std::function<bool()>& isSo, int frames) {
    constexpr int patience = 25 * 60;  // frames
    for (int passed = 0; !isSo(); passed += frames) {
        // The condition is looked at before each pause. After 1500 frames without success, a
        // picture is taken and the exception ends the test.
        does(passed < patience ? format(u"frames {0}", frames) : u"shot waiting.failed.png"_s);
        if (passed >= patience) throw std::runtime_error("It never came: " + what.toStdString());
    }
}

QString Operator::waitsFor(Device& device, const QString& beginning) {
    QString line;
    waitsUntil(beginning, [&] { return !(line = device.next(beginning)).isNull(); });
    return line;
}

static const QString board = u"Canvas/UserControlPanel"_s, firstState = u"> RESP_cmd_resp_bt_e_orientation"_s;

QString Operator::findsCard(const Device& device) {
    QString card;
    does(u"wait "_s + board);
    waitsUntil(device.name, [&] {
        QStringList names = does(u"tree "_s + board).filter(u"/ToolNameTx"_s).filter(device.name);
        // Cutting at the label's name leaves the card's path with its slash, so callers append a
        // widget's name directly.
        if (!names.isEmpty()) card = names[0].section(u"ToolNameTx"_s, 0, 0);
        return !names.isEmpty();
    });
    return card;
}

QString Operator::binds(int patient, const QString& button, const Device& device) {
    static const QString list = u"Canvas/UserMainPanel/WhiteBgImg/ToolContent"_s;
    // Rows count from 0, so patient 1 is in Row[0].
    does(format(u"press {0}UserManagerBt\npress {1}/Row[{2}]/{3}", tabs, list, patient - 1, button));
    QString card = findsCard(device);
    does(
        format(u"expect {0}WorkStateingTx 参数设置中\npress {0}StateOffGo/AddUserBt\n"
               "press {0}StateingGo/PlayChangeBt",
               card));
    return card;
}

QString Operator::startsTraining(int patient, Device& device) {
    QString card = binds(patient, u"StartTrainBt"_s, device);
    waitsFor(device, firstState);
    return card;
}

static const QString checkChoice = u"Canvas/CheckChoisePanel/"_s;

QString Operator::choosesChecks(int patient, const Device& device, const QList<int>& checks) {
    static const QString row = checkChoice + u"Scroll%20View/Viewport/Content/CheckItem"_s;
    QString card = binds(patient, u"CheckBtn"_s, device);
    // Earlier choices are cancelled first, so exactly the given checks remain. The choice isn't
    // confirmed here, which lets a test step in before the start.
    does(format(u"wait {0}Chosen\npress {0}CancelAll", checkChoice));
    for (int check : checks) does(format(u"press {0}[{1}]", row, check - 1));
    return card;
}

QString Operator::startsExamination(int patient, Device& device, const QList<int>& checks) {
    QString card = choosesChecks(patient, device, checks);
    does(format(u"press {0}ConfirmBt", checkChoice));
    waitsFor(device, firstState);
    return card;
}

void Operator::opensLiveView(const QString& card) {
    does(format(u"expect {0}WorkStateingTx 工作中\npress {0}ChangeSizeBt\nwait Canvas/TrainingPanel", card));
}
