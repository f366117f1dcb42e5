#pragma once

#include <QPointer>
#include <QQuickItem>
#include <QQuickWindow>

// A window whose keys reach what a finger can: what is hidden or covered has no focus, and Tab passes over
// it. Whoever is interrupted goes on in his place when nothing covers it any more.
class KeyWindow : public QQuickWindow {
public:
    KeyWindow();
    void settleFocus();  // in each frame, before each key, and before something takes the focus

    // A field that now loses the focus gets it back: what is typed there isn't finished.
    static inline bool isInterrupting = false;

private:
    void keyPressEvent(QKeyEvent* event) override;
    void keyReleaseEvent(QKeyEvent* event) override;
    void leadFocus(bool forward);

    QPointer<QQuickItem> m_place;  // from where Tab leads on, also when Enter has ended the typing there
    QPointer<QQuickItem> m_left;   // the place before something came over it
    bool m_wasTyping = false;      // there
};
