#pragma once

#include <QSizeF>
#include <functional>

#include "core/pooled.h"
#include "core/ui/screen.h"

// The common dialog.

// What the common dialog shows. Fill one and dispatch it with PANEL_TIP_OPEN; it goes back to its pool when
// the dialog lets go of it.
class TipPanelParam {
public:
    using Action = std::function<void()>;

    static std::shared_ptr<TipPanelParam> Get() { return pooled<TipPanelParam>(); }

    // A button is shown when it has an action, and the close button together with the cancel button. Without
    // any action, the caption `sureBtnStr` still gives a button, which only closes the dialog.
    TipPanelParam& Init(const QString& title, const QString& content, const QString& sureBtnStr,
                        const QString& cancleBtnStr, QSizeF size, int textalignment, Action onSure,
                        Action onCancle);
    TipPanelParam& Init(const QString& title, const QString& content, const QString& sureBtnStr,
                        Action onSure);
    TipPanelParam& Init(const QString& title, const QString& content, const QString& sureBtnStr,
                        const QString& cancleBtnStr, Action onSure, Action onCancle);
    TipPanelParam& Dispose();

    QString Title;
    QString Content;
    bool isMarkup = false;  // the content is a text of our own, with marks; set after Init
    QString SureBtnStr;
    QString CancleBtnStr;
    Action OnSure;
    Action OnCancle;
    Action OnClose;  // of the close button; without it, closing counts as leaving
    Action OnLeave;  // when the dialog is replaced, or closed by command
    QSizeF Size = mSize;
    int alignment = 0;  // 1 to 9, see the view; else as the template has it

private:
    static constexpr QSizeF mSize{800, 500};
};

extern const Screen TipPanelScreen;
