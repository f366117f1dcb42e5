#include "patients/screens/patientfile.h"

#include "core/overlays/dialogs.h"
#include "core/ui/panelmanager.h"
#include "platform/frames.h"

Routine tell(Told told, Intent press, QString patient) {
    while (UIPanelManager::IsOpen(TipPanelScreen.panel)) co_await nextFrame();  // it isn't read yet
    if (!press.holds()) {
        told.text += format(u"（{0}）", patient);
        told.closes.clear();
    }
    // Also when another dialog takes its place, as the end of a training may.
    auto follow = [commands = told.closes + told.refreshes] {
        for (QLatin1StringView command : commands) sendCommand(command);
    };
    auto dialog = TipPanelParam::Get();
    dialog->Init(told.title, told.text, u"确认"_s, follow).OnLeave = follow;
    sendCommand(PanelEvents::PANEL_TIP_OPEN, dialog);
}
