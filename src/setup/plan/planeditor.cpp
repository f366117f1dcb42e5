// The editor in which plan items are added and changed.

#include <deque>
#include <optional>

#include "core/ui/panelmanager.h"
#include "core/ui/saving.h"
#include "patients/patientdialogs.h"
#include "patients/screenparams.h"
#include "setup/plan/planchanges.h"
#include "setup/plan/planscreens.h"
#include "setup/plan/plansections.h"

namespace {

// A section on the screen: a card with its tick and its widgets.
struct SectionCard {
    // Clones the list's Section object into its content. The members are initialized in the order
    // of their declaration, so go has to stay declared before tick and form, which are looked up
    // in it.
    SectionCard(const PlanSection& section, const ScrollList& list, const QList<FormRow>& rows,
                const PlanItem& item)
        : section(section),
          go(list.parent().clone(u"Section"_s, list.content())),
          tick(go.find<Toggle>(u"Toggle"_s)),
          form(go.children().value(1), rows, item) {
        go.setName(QString::fromLatin1(section.name));
        go.setProperty("title", section.title);
        go.setProperty("hint", section.hint);
        setTick(section.tick);
    }

    // Always means ticked and locked; with the other states the operator can change the tick.
    void setTick(PlanSection::Tick state) const {
        tick.setOn(state != PlanSection::Off);
        tick.setInteractable(state != PlanSection::Always);
    }

    // These fields as they were at first
    void reset(std::initializer_list<const PlanSetting*> settings) {
        // Starts from what the form holds now, so fields that aren't listed keep the operator's
        // input. Settings are recognized by address, and those without a row in this section are
        // passed over.
        PlanItem item = form.item();
        for (const EditorRow& row : section.rows)
            if (std::ranges::count(settings, &row.setting))
                item.*row.setting.field = row.setting.valueOf(row.preset);
        form.show(item);
    }

    // A reference, which cardOf compares by address, so it must be an element of the lasting
    // planSections() and no copy.
    const PlanSection& section;
    SceneObject go;
    Toggle tick;
    PlanForm form;
};

// Serves two uses. For adding, it shows a card for each section of the chosen kind and takes the
// ticked ones; for changing, it shows the opened item in the single card mChangeView. The cards
// for adding are kept from one opening to the next.
class UserAddProjectView : public BasePanel {
public:
    using BasePanel::BasePanel;

    void Init() override {
        m_cards.clear();
        QStringList names;
        // The options follow trainKinds(), because OnKindDpChanged uses the chosen index to look
        // up the kind there.
        for (const TrainKind& kind : trainKinds()) names += kind.name;
        mKindDp.setOptions(names);
        mKindDp.onChoose([this](int index) { OnKindDpChanged(index); });
    }

    void OnShow() override {
        const auto& [player, isAdd, item] = mParam();
        const PlanSettings& s = planSettings();
        dropChangeView();
        // Cards from an earlier opening still hold their values and ticks. These five settings go
        // back to their presets each time; the rest stays as it was left.
        for (SectionCard& card : m_cards)
            card.reset({&s.leftMinus, &s.rightMinus, &s.sizeLock, &s.lensLock, &s.speed});

        m_playerText.setText(player->nameAndPhone());
        mTitleTx.setText(isAdd ? u"添加方案"_s : u"修改方案"_s);
        m_confirmText.setText(isAdd ? u"添加"_s : u"修改"_s);
        mKindDp.setActive(isAdd);
        KindNameTx.setActive(!isAdd);
        mChangeRootGo.setActive(!isAdd);
        if (!isAdd) return ShowChangeView();
        mKindDp.setIndex(0);
        // Called directly, so that the sections appear even if the list stood at 0 already.
        OnKindDpChanged(0);
    }

    void OnHide() override { dropChangeView(); }

    void OnBackBt() { UIPanelManager::DestroyPanel(this); }

    void OnConfirmBt() {
        constexpr QStringView refusal =
            u"“{0}”正在训练中，未作修改。\n"
            u"请等该项目结束后再修改。放大该设备后，\n"
            u"“设置与退出”中列出的设置可立即修改。";
        QList<PlanItem> items;
        if (mParam().IsAdd) items = tickedItems();
        // mChangeView exists only while an item is being changed, so the items come either from
        // the ticks or from this form.
        if (mChangeView) items += mChangeView->form.item();
        // One running item refuses the whole confirmation. All are checked before anything is
        // sent, so a part of them is never stored alone.
        for (const PlanItem& item : items)
            if (PlanChanges::Instance().isRunning(item))
                return CommonTools::tell(
                    format(refusal, TrainParamUnit::GetTrainNameByTrainType(item.traintype)));
        if (items.isEmpty()) return;
        QStringList touched;
        // Compared with the item as the plan has it now, not as it was opened, so that the names
        // match what the operator's values would really change. When adding, the list stays empty
        // and whole items are sent.
        if (mChangeView) touched = mChangeView->form.changes(newest(mParam()));
        // The sending belongs to the view and the cover only to the time it is shown, so closing
        // the editor doesn't stop the sending.
        start(whileShown, coverWhile(m_saving, start(*this, prescribe(mParam(), items, touched))));
    }

    void followPlan() {
        // While adding there is no opened item, so nothing has to follow the plan.
        if (mChangeView) mChangeView->form.follow(openedItem(mChangeView->section, newest(mParam())).item);
    }

private:
    const UserAddProjectViewMod& mParam() const { return *params<UserAddProjectViewMod>(); }

    // Gives nullptr for a section whose card hasn't been made yet.
    SectionCard* cardOf(const PlanSection& section) {
        auto card =
            std::ranges::find(m_cards, &section, [](const SectionCard& card) { return &card.section; });
        return card == m_cards.end() ? nullptr : &*card;
    }

    void hideGroups() {
        for (const PlanSection& section : planSections()) child(section.group).setActive(false);
    }

    // The sections of a kind are made when it is first chosen.
    void OnKindDpChanged(int index) {
        // Set before the sections are gone through: the ticks and the hint are read by this kind.
        m_kind = trainKinds()[index].kind;
        hideGroups();
        for (const PlanSection& section : planSections()) {
            if (!section.codeOfKind(m_kind)) continue;
            auto list = child<ScrollList>(section.group);
            list.setActive(true);
            list.scrollToTop();
            SectionCard* card = cardOf(section);
            if (!card) card = &addCard(section, list);
            bool servesSeveralKinds =
                PlanKind::of(section.codes.first()) != PlanKind::of(section.codes.last());
            // A section used by several kinds has one card for all of them. Its values are set to
            // the presets at each choice, or those entered for one kind would turn up under
            // another; the tick stays.
            if (servesSeveralKinds) card->form.show(section.preset());
        }
        showHint();
    }

    SectionCard& addCard(const PlanSection& section, const ScrollList& list) {
        // The handler below keeps a reference to this card. That works because a deque leaves its
        // elements in place when more are added at the end; a vector would not.
        SectionCard& added = m_cards.emplace_back(section, list, formRows(section), section.preset());
        added.tick.onToggle([this, &added](bool) {
            // A plan has one item of simultaneous vision.
            for (const SectionCard& card : m_cards)
                if (&card != &added && m_kind == PlanKind::SimultaneousVision &&
                    card.section.codeOfKind(m_kind))
                    card.tick.setOn(false);
            // Comes after the other ticks were cleared, since the hint is made from the ticks.
            showHint();
        });
        return added;
    }

    QList<PlanItem> tickedItems() const {
        QList<PlanItem> items;
        for (const SectionCard& card : m_cards) {
            PlanItem item = card.form.item();
            item.peopleid = mParam().Player->Pid;
            // The card takes the code for the chosen kind. Cards of other kinds get 0 here and are
            // left out, even if they are still ticked.
            item.traintype = card.section.codeOfKind(m_kind);
            if (item.traintype && card.tick.isOn()) items += item;
        }
        return items;
    }

    // Some of the ticked sections may be out of sight.
    void showHint() {
        QStringList names;
        for (const PlanItem& item : tickedItems())
            names += TrainParamUnit::GetTrainNameByTrainType(item.traintype);
        m_hint.setText(names.isEmpty() ? u"勾选的项目会加入方案"_s : u"将加入方案："_s + names.join(u'、'));
    }

    // Goes on when the operator leaves the editor: what was confirmed is sent, and the operator hears how it
    // went.
    Routine prescribe(UserAddProjectViewMod opened, QList<PlanItem> items, QStringList touched) {
        const Intent press;
        // Taken before anything is sent: planAsLeft shows sent changes at once, and a new item
        // would then look like one the plan already had.
        const Plan before = opened.Player->planAsLeft();
        bool isNew = false, isStored = false;
        QList<Answer<Resp>> answers;
        // All items are sent before the first answer is awaited, so none waits for another.
        for (const PlanItem& item : items) {
            isNew |= !before.inPlaceOf(item.traintype);
            answers += PlanChanges::store(item, touched);
        }
        for (const Answer<Resp>& answer : answers) {
            Resp reply = co_await answer;
            // One stored item is enough for the message. With none stored the operator gets no
            // success message and the editor isn't closed.
            isStored |= reply.is(cmd_peopletrainchange_suc);
        }
        if (!isStored) co_return;
        // If at least one of the items was new, the message speaks of adding.
        Told told{.text = isNew ? u"训练项目添加成功!!"_s : u"训练项目修改成功!!"_s,
                  .closes = {PanelEvents::PANEL_ADDPROJECT_CLOSE}};
        start(*this, tell(told, press, opened.Player->Name));
    }

    // The item with the operator's latest changes. An item that the plan no longer has stays as it was
    // opened.
    static PlanItem newest(const UserAddProjectViewMod& opened) {
        // Needs an opened item. Callers see to it by asking only when mChangeView exists, or after
        // the unit was tested.
        const PlanUnit& was = opened.TrianParam;
        PlanUnit now = opened.Player->planAsLeft().value(was->TrainType);
        return (now ? now : was)->item();
    }

    void ShowChangeView() {
        const PlanUnit& unit = mParam().TrianParam;
        hideGroups();
        m_hint.setText({});
        KindNameTx.setText(unit ? unit->GetTrainKindName() : QString());
        const PlanSection* section = unit ? sectionOf(unit->TrainType) : nullptr;
        // Without a unit or a section for it no form is made, so confirming finds no items and
        // sends nothing.
        if (!section) return;
        auto [item, rows] = openedItem(*section, newest(mParam()));
        // The tick is locked on, as there is just this one item to change.
        mChangeView.emplace(*section, mChangeRootGo, rows, item).setTick(PlanSection::Always);
    }

    void dropChangeView() {
        // Removes the card's objects from the list; the reset below only drops the handles to
        // them.
        mChangeRootGo.clear();
        mChangeView.reset();
    }

    int m_kind = 0;
    std::deque<SectionCard> m_cards;  // for adding items; those of a kind are in the order of planSections()
    // Empty while items are added, which is how the other methods tell the two uses apart.
    std::optional<SectionCard> mChangeView;

    Child<Text> mTitleTx{this, "TitleImg/TitleTx"};
    Child<Text> m_playerText{this, "PlayerText"};
    Child<Text> m_hint{this, "Hint"};
    Child<Text> m_confirmText{this, "ConfirmBt/Text"};
    Child<Text> KindNameTx{this, "WhiteBgImg/kindName"};
    Child<Dropdown> mKindDp{this, "WhiteBgImg/KindDropdown"};
    Child<ScrollList> mChangeRootGo{this, "ChangeRoot"};
    Child<> m_saving{this, "Saving"};
};

}  // namespace

// Ties the panel's events and buttons to the view. PlanChanges raises the first refresh event both
// when a change is sent and when it is stored, so followPlan runs for each.
const Screen UserAddProjectScreen = {
    .logic = E_LogicName::UserAddProjecttLogic,
    .panel = UI_PANEL_NAME::PANEL_ADDPROJECT_VIEW,
    .prefab = "UI/UserManager/AddProjectPanel"_L1,
    .level = PanelLevel::Third,
    .open = PanelEvents::PANEL_ADDPROJECT_OPEN,
    .close = PanelEvents::PANEL_ADDPROJECT_CLOSE,
    .takes = takes<UserAddProjectViewMod>,
    .hears = {hears(PanelEvents::PANEL_USERCHANGEPROJECT_REFRESH, &UserAddProjectView::followPlan),
              hears(PanelEvents::EVENT_TRAININFO_REFRESH, &UserAddProjectView::followPlan)},
    .buttons = {press("TitleImg/BackBt", &UserAddProjectView::OnBackBt),
                press("ConfirmBt", &UserAddProjectView::OnConfirmBt)},
    .newView = newView<UserAddProjectView>,
};
