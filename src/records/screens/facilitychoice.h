#pragma once

#include <QMap>
#include <optional>

#include "core/ui/panel.h"
#include "net/messages/trends.h"

// Which eye and which size of optotype a chart of facility shows: two dropdowns, as a member of their view.
// They offer only what the patient has results of.
class FacilityChoice {
public:
    FacilityChoice(BasePanel* view, const QString& parent)
        : mYanBieDropdown(view, QString(parent + u"/YanBieDropdown"_s)),
          mShiBiaoDropdown(view, QString(parent + u"/ShiBiaoDropdown"_s)) {}

    void onChoose(const std::function<void()>& function);  // by a person; in the view's Init
    void setActive(bool active) const;

    // The eyes and sizes of any rows, in the order in which they first stand there. The first is chosen,
    // unless a person has chosen another.
    template <class Row>
    void offer(const QList<Row>& rows) {
        mCurEyeside.clear();
        mEyeDictList.clear();
        for (const Row& row : rows) add(row.eyeside, row.optotypesize);
        showEyes();
    }
    void clear();
    bool isEmpty() const { return mCurEyeside.isEmpty(); }

    void follow(const Model_cmd_peopleadjustlist_sucItem& row);  // says what the chart really shows

    // The request for a page of the chosen results. Call it only while there is a choice.
    std::shared_ptr<TcpRequest> request(quint32 peopleid, int page) const;

private:
    void add(quint32 eyeside, quint32 optotypesize);
    void showEyes();
    void ShiBiaoChangeWithYanBie();
    quint32 eyeside() const { return mCurEyeside.value(mYanBieDropdown.index()); }
    quint32 optotypesize() const { return mEyeDictList.value(eyeside()).value(mShiBiaoDropdown.index()); }

    Child<Dropdown> mYanBieDropdown, mShiBiaoDropdown;
    QList<quint32> mCurEyeside;
    QMap<quint32, QList<quint32>> mEyeDictList;                  // the sizes of each eye
    std::optional<Model_cmd_peopleadjustlist_sucItem> m_chosen;  // the eye and size that a person chose
};
