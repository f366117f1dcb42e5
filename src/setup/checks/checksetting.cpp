/*
 * Shows and saves the settings of one check, driven by the table of forms, which says what widgets
 * stand for what parts of a CheckArg. CheckSettingLogic opens the view if there is both a form and
 * a record, and tells the operator otherwise. OnShow keeps the record in m_stored and sets the
 * widgets from it; OnSureClick reads them back into a copy and uploads that. Eye order and
 * examination distance don't fit the table and have methods of their own.
 */
#include "setup/checks/checksetting.h"

#include "core/gametool.h"
#include "core/logger.h"
#include "core/overlays/dialogs.h"
#include "core/ui/panellogic.h"
#include "core/ui/panelmanager.h"
#include "core/ui/swappanel.h"
#include "patients/optiontables.h"
#include "patients/usermanager.h"
#include "setup/checks/checkrules.h"

namespace {

using enum SubCheckEnum::CHECK_TYPE;
using Paths = QList<const char*>;  // below a group

// A toggle or a dropdown for a number of the record.
struct NumberField {
    const char* path;
    // A pointer to a member, so show and valueOf can read and write any such number of a record
    // with the same code.
    quint32 CheckArg::*field;
    QList<quint32> values = {};  // by option, off before on; none: the option's index
    int otherwise = 0;           // the option for a value that is not among them
};

// Paths are relative to the group, and several checks may share a group; hidden then names the
// widgets that don't concern this one.
struct CheckForm {
    quint32 type;
    const char* group;
    Paths bits = {};      // the toggles for the bits of arg, from bit 1 on
    Paths fallback = {};  // switched on when none of those is
    QList<NumberField> fields = {};
    Paths hidden = {};
};

constexpr auto left = "SettingEye/leftTg", right = "SettingEye/rightTg", both = "SettingEye/shuangTg";
const Paths eyes = {left, right, both};  // as EyeTurn numbers them

const QList<NumberField> sizes = {{"OSDropdown", &CheckArg::leftpicsize},
                                  {"ODDropdown", &CheckArg::rightpicsize},
                                  {"OUDropdown", &CheckArg::bothpicsize}};

// This has to stay below eyes and sizes, because objects at this level are initialised in the
// order of their definition. NRA and PRA list 0 as the sole value of a hidden toggle: a stored 1
// is not found, the toggle goes off, and 0 is saved.
const CheckForm forms[] = {
    {NearVision,
     "NRAPNA",
     {left, right},
     {left, right},
     {{"IsUse12Tg", &CheckArg::bothpicsize, {0, 1}}},
     {both}},
    {NRA, "NRAPNA", eyes, {both}, {{"IsUse12Tg", &CheckArg::bothpicsize, {0}}}, {"IsUse12Tg", "Tip"}},
    {PRA, "NRAPNA", eyes, {both}, {{"IsUse12Tg", &CheckArg::bothpicsize, {0}}}, {"IsUse12Tg", "Tip"}},
    {AdjustCheck,
     "Adjust",
     {},
     {},
     sizes + QList<NumberField>{{"TmDropdown", &CheckArg::checktime, {30, 60}, 1},
                                {"PreAdjust", &CheckArg::isload, {0, 1}}},
     {"GlassKdDropdown"}},
    {AMP,
     "Adjust",
     {},
     {},
     sizes + QList<NumberField>{{"GlassKdDropdown", &CheckArg::isload, {0, 1}, 1}},
     {"TmDropdown", "PreAdjust"}},
    {EyePosCheck, "EyePos", {"HorizontalTg", "VerticalTg"}, {"HorizontalTg"}},
    {NearFusionCheck, "Blend", {"FailurePointTg", "LituraTg"}},
    {NearStereopsisCheck, "NearStereopsis", {"ESign", "Graphy"}},
    {PolyacidSensitivity, "Sensitivity", {"ESign", "Graphy"}},
    {TitmusCheck, "Titmus", {"LituraTg", "FailurePointTg", "RecoveryPointTg"}, {"RecoveryPointTg"}},
};

// Null means that the check has no settings; IsNeedSetting rests on this.
const CheckForm* formOf(quint32 check) {
    auto form = std::ranges::find(forms, check, &CheckForm::type);
    return form == std::end(forms) ? nullptr : form;
}

// The form is chosen by the record's checktype, once the item is known to have settings and a
// record to show.
const CheckForm* formOf(const CheckSettingParam& param) {
    if (!param.item.IsNeedSetting() || !param.OurPeopleCheckArg) return nullptr;
    return formOf(param.OurPeopleCheckArg->checktype);
}

class CheckSettingView : public BasePanel {
public:
    using BasePanel::BasePanel;

    void Init() override {
        for (const NumberField& size : sizes)
            child<Dropdown>(format(u"Adjust/{0}", size.path)).setOptions(GameConfig::VISION_CARD_LIST);
        child<Dropdown>("Adjust/TmDropdown").setOptions({u"30s"_s, u"60s"_s});
        child<Dropdown>("Adjust/GlassKdDropdown").setOptions({u"25"_s, u"50"_s});
        for (const CheckForm& form : forms) child(form.group).setActive(false);
    }

    // m_form and the record are used without a test, because CheckSettingLogic::Active lets the
    // view open just when formOf finds a form. Widgets are hidden here but not shown again, and
    // handlers are added, so a panel must not be shown twice for different checks.
    void OnShow() override {
        const auto& param = *params<CheckSettingParam>();
        m_form = formOf(param);
        m_stored = *param.OurPeopleCheckArg;
        m_title.setText(param.item.Title());
        child(m_form->group).setActive(true);
        for (const char* path : m_form->hidden) widget(path).setActive(false);

        // An argument that is no number counts as no bits, and the fallback toggles then come on.
        quint32 bits = bitsOf(m_stored.arg).value_or(0);
        for (int bit = 1; const char* path : m_form->bits) toggle(path).setOn(BitUtil::GetBit(bits, bit++));
        // This follows the stored bits, so that the fallback applies if they left all the toggles
        // off and not while they are being set.
        keepOneOn(m_form->bits, m_form->fallback);
        for (const NumberField& field : m_form->fields) show(field);
        if (hasEyeOrder()) showEyeOrder();
        if (m_form->type == EyePosCheck) showEyePosition(param.IsSelectACA);
    }

    void OnDestroy() override { m_eyeDrag.reset(); }

    void OnSureClick() {
        // Starting from the stored record keeps the values for which this form has no widget.
        CheckArg changed = m_stored;
        quint32 bits = 0;
        for (int bit = 1; const char* path : m_form->bits)
            bits = BitUtil::SetBit(bits, bit++, toggle(path).isOn());
        // The forms with an eye order have no bits, so arg holds either the one or the other.
        changed.arg = hasEyeOrder() ? eyeOrderText(eyeOrder()) : QString::number(bits);
        for (const NumberField& field : m_form->fields) changed.*field.field = valueOf(field);
        if (m_form->type == EyePosCheck) changed.bothpicsize = distances();

        if (m_form->type <= PRA) Logger::Log(format(u"num_nra=============num_nra:{0}", bits));
        if (m_form->type == NearFusionCheck) Logger::Log(format(u"NearFusionCheck==={0}", bits));
        uploadCheckArg(changed);
        // Closing destroys this view, so it comes last.
        OnCloseClick();
    }

    void OnCloseClick() { UIPanelManager::DestroyPanel(this); }

private:
    SceneObject widget(const char* path) const { return child(format(u"{0}/{1}", m_form->group, path)); }
    Toggle toggle(const char* path) const { return widget(path).as<Toggle>(); }

    // Now, and after each change of these toggles
    void keepOneOn(const Paths& paths, const Paths& fallback) {
        // The paths are captured by value, because some callers pass lists that end with the call.
        // Without a fallback, as for NearFusionCheck, all toggles may stay off and "0" is saved.
        auto keep = [=, this](bool) {
            if (std::ranges::any_of(paths, [this](const char* path) { return toggle(path).isOn(); })) return;
            for (const char* path : fallback) toggle(path).setOn(true);
        };
        for (const char* path : paths) toggle(path).onToggle(keep);
        keep(false);
    }

    void show(const NumberField& field) {
        quint32 value = m_stored.*field.field;
        // With values {30, 60} a stored 30 is option 0; 45 is not found and falls to otherwise,
        // option 1, so that confirming saves 60. Without values the number is the index itself.
        qsizetype option = field.values.isEmpty() ? qsizetype{value} : field.values.indexOf(value);
        if (option < 0) option = field.otherwise;
        if (auto dropdown = widget(field.path).as<Dropdown>())
            dropdown.setIndex(static_cast<int>(option));
        else
            toggle(field.path).setOn(option == 1);
    }

    quint32 valueOf(const NumberField& field) const {
        auto dropdown = widget(field.path).as<Dropdown>();
        int option = dropdown ? dropdown.index() : toggle(field.path).isOn();
        // The reverse of show: the option picks its value, or stands for itself when the field
        // lists none.
        return field.values.value(option, static_cast<quint32>(option));
    }

    // Flipper and amplitude: the eyes are examined in the order of their toggles.
    bool hasEyeOrder() const { return m_form->type == AdjustCheck || m_form->type == AMP; }

    void showEyeOrder() {
        m_eyeDrag.emplace(widget("SettingEye"));
        for (int place = 0; auto [eye, isOn] : eyeOrderOf(m_stored.arg)) {
            Toggle eyeToggle = toggle(eyes[eye]);
            // The sibling index records the place, and eyeOrder reads it back after a drag. The
            // places lie at x = 117, 337 and 557.
            eyeToggle.setSiblingIndex(place);
            eyeToggle.setPosition({117 + 220.0 * place++, -40});
            eyeToggle.setOn(isOn);
            m_eyeDrag->AddItem(eyeToggle);
        }
        keepOneOn(eyes, {both});
    }

    QList<EyeTurn> eyeOrder() const {
        QList<EyeTurn> order(eyes.size());
        // The three toggles must have the sibling indexes 0 to 2 among themselves, since these are
        // used directly as places in a list of three.
        for (auto eye : {EyeTurn::Left, EyeTurn::Right, EyeTurn::Both})
            order[toggle(eyes[eye]).siblingIndex()] = {eye, toggle(eyes[eye]).isOn()};
        return order;
    }

    // Eye position: at which distances, in bothpicsize
    enum Distances : quint32 { Near, Far, NearAndFar };

    void showEyePosition(bool IsSelectACA) {
        toggle("FarEyePos").setActive(UserManager::Is_nearfarcheck == 1);
        // A stored 0 switches on near, 1 far and 2 both. Another number shows as far alone and is
        // saved as 1.
        toggle("NearEyePos").setOn(m_stored.bothpicsize == Near || m_stored.bothpicsize == NearAndFar);
        toggle("FarEyePos").setOn(m_stored.bothpicsize != Near);
        keepOneOn({"NearEyePos", "FarEyePos"}, {"NearEyePos"});
        if (!IsSelectACA) return;

        auto OnHorizontalTgChage = [horizontal = toggle("HorizontalTg")](bool) {
            if (horizontal.isOn()) return;
            horizontal.setOn(true);  // now: another dialog may take the place of this one
            CommonTools::OneBtnTip(u"已选择AC/A检查，水平眼位检查不能取消！"_s);
        };
        for (const char* path : m_form->bits) toggle(path).onToggle(OnHorizontalTgChage);
        // Called once at the start too, so a record without the horizontal bit is put right before
        // the operator touches a toggle.
        OnHorizontalTgChage(false);
    }

    Distances distances() const {
        // Neither toggle on would give Far, but keepOneOn switches near on in that case.
        return !toggle("NearEyePos").isOn() ? Far : toggle("FarEyePos").isOn() ? NearAndFar : Near;
    }

    const CheckForm* m_form = nullptr;
    CheckArg m_stored;
    std::optional<SwapPanel> m_eyeDrag;

    Child<Text> m_title{this, "Title"};
};

class CheckSettingLogic : public BasePanelLogic {
public:
    using BasePanelLogic::BasePanelLogic;

    // The old view has to go first: OnShow doesn't undo what an earlier check hid or which
    // handlers it added.
    void Active() override {
        UIPanelManager::DestroyPanel(mView);  // each time from a fresh template
        if (formOf(*param.as<CheckSettingParam>())) return BasePanelLogic::Active();
        CommonTools::OneBtnTip(u"提示"_s, u"数据异常,请确认当前网络正常并重试！！"_s, u"确定"_s,
                               [] { sendCommand(PanelEvents::PANEL_CONTROLBIND_OPEN); });
    }
};

}  // namespace

bool CheckItem::IsNeedSetting() const { return formOf(Id) != nullptr; }

const Screen CheckSettingScreen = {
    .logic = E_LogicName::CheckSettingLogic,
    .panel = UI_PANEL_NAME::PANEL_CHECK_SETTING_VIEW,
    .prefab = "UI/UserManager/CheckChoise/CheckSetting"_L1,
    .type = EPanelType::Tips,
    .level = PanelLevel::Frist,
    .open = PanelEvents::PANEL_CHECK_SETTING_VIEW_OPEN,
    .close = PanelEvents::PANEL_CHECK_SETTING_VIEW_CLOSE,
    .closeDestroys = true,
    .takes = takesOrBlank<CheckSettingParam>,
    .buttons = {press("SureButton", &CheckSettingView::OnSureClick),
                press("CloseBtn", &CheckSettingView::OnCloseClick)},
    .newLogic = newLogic<CheckSettingLogic>,
    .newView = newView<CheckSettingView>,
};
