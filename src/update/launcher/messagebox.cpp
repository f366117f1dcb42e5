/*
 * Puts a yes-or-no question on the top canvas and lets a coroutine wait for the answer: the
 * buttons store it in the view, and the routine looks once a frame until it is there.
 */
#include "update/launcher/messagebox.h"

#include "core/ui/panelmanager.h"
#include "platform/frames.h"

namespace {

struct MessageBoxView : BasePanel {
    using BasePanel::BasePanel;

    void OnAnswer(bool confirms) { answer = confirms; }

    Child<Text> title{this, "Frame/Title"}, text{this, "Frame/ContentText"};
    Child<Text> confirm{this, "Frame/SureButton"}, cancel{this, "Frame/CancelButton"};
    // Empty until a button is pressed, which tells a refusal (false) from no answer yet.
    std::optional<bool> answer;
};

}  // namespace

const Screen MessageBoxScreen = {
    .prefab = "UI/Launcher/MessageBox"_L1,
    .type = EPanelType::Component,
    .buttons = {press("Frame/SureButton", &MessageBoxView::OnAnswer, true),
                press("Frame/CancelButton", &MessageBoxView::OnAnswer, false)},
    .newView = newView<MessageBoxView>,
};

Task<bool> askInMessageBox(QString title, QString text, QString confirm, QString cancel) {
    Logger::Log(u"MessageBox "_s + text);
    // The view lives in the coroutine's frame, so it lasts until the answer has been returned.
    MessageBoxView box(MessageBoxScreen);
    box.ShowPanel(UICanvasManager::TopCanvas());
    box.title.setText(title);
    box.text.setText(text);
    box.confirm.setText(confirm);
    box.cancel.setText(cancel);
    while (!box.answer) co_await nextFrame();
    co_return *box.answer;
}
