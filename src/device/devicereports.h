#pragma once

#include <QHash>
#include <QSet>
#include <utility>

#include "core/singleton.h"

struct Model_cmd_resp_bt_e_orientation;
struct Model_cmd_resp_bt_running_state;
struct Model_cmd_resp_bt_sys_cur_param;

// What the training devices tell of their work. A device goes on while its link is lost, so only what it has
// told since its last login says what it does now. For whom it works, and its last results, stay known.
class DeviceReports : public VQSingleton<DeviceReports> {
public:
    void noteLogin(const QString& mac, bool isRepeated);
    void noteState(const Model_cmd_resp_bt_running_state& report);
    void noteWork(const Model_cmd_resp_bt_sys_cur_param& report);
    bool notePicture(const Model_cmd_resp_bt_e_orientation& report);  // false: of an item that has ended

    // What the tablet knows before the device tells it
    void forget(const QString& mac) { m_told.remove(mac); }
    void noteOrder(const QString& mac);  // it gets new work
    // It has ended its work, or is told to. It need not say so, and may go on showing the item.
    void noteEnd(const QString& mac);
    void noteItemEnd(const QString& mac);  // likewise, unless it runs the next item already

    bool isAtWork(const QString& mac) const { return m_told.value(mac).doing == Work; }
    // The patient whom it named last; 0: it hasn't named any, or has got new work since.
    quint32 worksFor(const QString& mac) const { return m_worksFor.value(mac); }
    // The game and its id in the last picture that it showed at work; 0: there was none.
    std::pair<quint16, quint16> shownGame(const QString& mac) const { return m_told.value(mac).game; }
    // Who has left a device that may still do his work; 0: nobody. While it was away, he may have moved to
    // another one, or his work may have ended, and it hasn't heard of that.
    quint32 formerPatient(const QString& mac) const;

    // A device repeats a result until that is acknowledged. Each result has a sign of its own.
    enum Kind { Training, Check };
    bool noteResult(Kind kind, const QString& mac, const QString& sign);  // false: it is a repetition
    void noteStored(const QString& sign) { m_storing.remove(sign); }
    bool isStoring(const QString& sign) const { return m_storing.contains(sign); }
    // Is its last one being stored? Until then no new work may begin: the patient would get the item again.
    bool isStoringResult(const QString& mac) const;

private:
    enum Doing { Nothing, Work, Result };
    struct Told {
        Doing doing = Nothing;
        std::pair<quint16, quint16> game;
    };
    bool hasResultOf(const Model_cmd_resp_bt_e_orientation& picture) const;

    // By mac
    QHash<QString, Told> m_told;  // since its last login
    QHash<QString, quint32> m_worksFor;
    QHash<QString, QString> mLastRandOnlyOneTrainSignDict, mLastRandOnlyOneCheckSignDict;  // of its results

    QSet<QString> m_idle;     // devices whose last word was that they do nothing
    QSet<QString> m_storing;  // signs of results that the database doesn't have yet
};

inline DeviceReports& reports() { return DeviceReports::Instance(); }
