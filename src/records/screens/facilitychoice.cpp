/*
 * Keeps two dropdowns in step with the eyes and sizes that a patient has results of. offer()
 * collects the pairs through add(), and showEyes() fills the dropdowns from them. The entries of a
 * dropdown stand in the same order as the ids in mCurEyeside and mEyeDictList, so an index leads
 * straight to an id; lists and options must therefore change together. A choice by a person is
 * kept in m_chosen and outlasts a new offer(), until clear().
 */
#include "records/screens/facilitychoice.h"

#include "core/logger.h"
#include "core/ui/pageset.h"
#include "patients/optiontables.h"
#include "records/trends.h"

// "0.6"; nothing for a size that doesn't exist.
static QString shortSizeText(quint32 optotypesize) {
    // Keeps what stands before the first bracket; a text without one stays whole. An unknown size
    // gives an empty text, by which add() recognises it.
    return GameConfig::VISION_CARD_LIST.value(optotypesize).section(u'(', 0, 0);
}

void FacilityChoice::onChoose(const std::function<void()>& function) {
    auto keep = [=, this] {
        // Noted before the function is called, as that may start a load which ends in a new offer.
        // Only the eye and the size of this row are filled.
        m_chosen.emplace().eyeside = eyeside();
        m_chosen->optotypesize = optotypesize();
        function();
    };
    mYanBieDropdown.onChoose([=, this](int) {
        // The sizes must be those of the new eye before keep() reads one, or the old index would
        // be looked up in another eye's list.
        ShiBiaoChangeWithYanBie();
        keep();
    });
    mShiBiaoDropdown.onChoose([=](int index) {
        Logger::Log(format(u"OnShiBiaoChanged arg0:{0}", index));
        keep();
    });
}

void FacilityChoice::setActive(bool active) const {
    mYanBieDropdown.setActive(active);
    mShiBiaoDropdown.setActive(active);
}

void FacilityChoice::clear() {
    // Has to go before showEyes(), which would otherwise look for the old choice.
    m_chosen.reset();
    mCurEyeside.clear();
    mEyeDictList.clear();
    showEyes();
}

// Rows with an unknown eye or size are logged and left out, and repeated pairs count once. For
// example, the pairs (A, x), (B, x), (A, y), (A, x) give the eyes A, B, with the sizes x, y for A
// and x for B.
void FacilityChoice::add(quint32 eyeside, quint32 optotypesize) {
    Logger::Log(format(u"eyeside:{0},optotypesize:{1}", eyeside, optotypesize));
    if (GetYBContent(eyeside).isEmpty()) return Logger::LogError(format(u"数据错误 yanbieText:{0}", eyeside));
    if (shortSizeText(optotypesize).isEmpty())
        return Logger::LogError(format(u"数据错误 mShiBiaoDropdown.captionText.text:{0}", optotypesize));
    if (!mCurEyeside.contains(eyeside)) mCurEyeside += eyeside;
    if (!mEyeDictList[eyeside].contains(optotypesize)) mEyeDictList[eyeside] += optotypesize;
}

void FacilityChoice::showEyes() {
    QStringList eyes;
    for (quint32 eye : std::as_const(mCurEyeside)) eyes += GetYBContent(eye);
    mYanBieDropdown.setOptions(eyes);
    mYanBieDropdown.setIndex(0);
    ShiBiaoChangeWithYanBie();
    // The person's choice returns only if this patient's rows still have that pair. Otherwise the
    // first eye and size stand, while m_chosen is kept for a later offer.
    if (m_chosen && mEyeDictList.value(m_chosen->eyeside).contains(m_chosen->optotypesize)) follow(*m_chosen);
}

// Any change of eye starts at the first size of that eye. Without eyes the list is empty, and so
// is the dropdown.
void FacilityChoice::ShiBiaoChangeWithYanBie() {
    const QList<quint32> measured = mEyeDictList.value(eyeside());
    if (!isEmpty()) {
        Logger::Log(format(u"OnYanBieChanged eyeside:{0}", eyeside()));
        Logger::Log(format(u"ShiBiaoChangeWithYanBie list.Count:{0}", measured.size()));
    }
    QStringList sizes;
    for (quint32 size : measured) {
        sizes += shortSizeText(size);
        Logger::Log(u"ShiBiaoChangeWithYanBie opContent:"_s + sizes.last());
    }
    mShiBiaoDropdown.setOptions(sizes);
    mShiBiaoDropdown.setIndex(0);
}

void FacilityChoice::follow(const Model_cmd_peopleadjustlist_sucItem& row) {
    Logger::Log(format(
        u"RefreshAdjust mYanBieDropdown.value:{0} will set:{1},mShiBiaoDropdown.value:{2} will set:{3}",
        mYanBieDropdown.index(), row.eyeside, mShiBiaoDropdown.index(), row.optotypesize));
    auto eye = static_cast<int>(mCurEyeside.indexOf(row.eyeside));
    if (eye < 0) {
        Logger::LogError(format(u"GetRealYanBie Error eyeside:{0},defaultContent:{1}", row.eyeside,
                                GetYBContent(row.eyeside)));
        for (const QString& offered : mYanBieDropdown.options())
            Logger::LogError(u"GetRealYanBie Error mCurEyeside:"_s + offered);
    }
    mYanBieDropdown.setIndex(eye);
    ShiBiaoChangeWithYanBie();

    // Looked up after the eye is set, because eyeside() reads the dropdown and the same size can
    // have another place in each eye's list.
    auto size = static_cast<int>(mEyeDictList.value(eyeside()).indexOf(row.optotypesize));
    if (size < 0) {
        Logger::LogError(format(u"GetRealShiBiao Error optotypesize:{0},defaultContent:{1}", row.optotypesize,
                                shortSizeText(row.optotypesize)));
        for (const QString& offered : mShiBiaoDropdown.options())
            Logger::LogError(u"GetRealShiBiao Error mCurOptotypesize:"_s + offered);
    }
    mShiBiaoDropdown.setIndex(size);
}

std::shared_ptr<TcpRequest> FacilityChoice::request(quint32 peopleid, int page) const {
    quint32 size = optotypesize();
    Logger::Log(
        format(u"REQ_cmd_peopleadjusteyelist_req indexYB:{0},yanbieText:{1},indexSB:{2},shibiaoText:{3}",
               eyeside(), GetYBContent(eyeside()), size, shortSizeText(size)));
    return NewRequest<REQ_cmd_peopleadjusteyelist_req>(peopleid, page, GameConst::IMPROVE_PAGE_ROW, eyeside(),
                                                       size);
}
