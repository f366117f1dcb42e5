#pragma once

#include <QPointer>
#include <QQuickItem>
#include <QQuickWindow>
#include <functional>

// A window whose keys reach what a finger can: what is hidden or covered has no focus, and Tab passes over
// it. A person who is interrupted goes on at the same place when nothing covers it any more.
class KeyWindow : public QQuickWindow {
public:
    KeyWindow();
    void settleFocus();  // in each frame, before each key, and before something takes the focus

    std::function<void()> onClose;  // called when a person closes the window, which stays open

private:
    bool eventFilter(QObject* receiver, QEvent* event) override;

    struct Left {
        QPointer<QQuickItem> place;
        bool getsFocusBack = false;  // the person was in a field, or half through a choice
        bool hasTyped = false;       // the person has typed something since coming there
        QString typed = {},
                settled = {};        // before and after the end of that edit, which may have corrected it
        int anchor = 0, cursor = 0;  // the next key replaces what lies between them
    };

    bool event(QEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void keyReleaseEvent(QKeyEvent* event) override;
    bool isHeld(const QKeyEvent& event) const;
    void leadFocus(bool forward);
    static void goOnTyping(const Left& left);
    void markClicked(const QEventPoint& finger);

    QPointer<QQuickItem> m_place;       // from where Tab leads on, also when Enter has ended the typing there
    QPointer<QQuickItem> m_pressBegan;  // where Enter or the space bar went down last
    std::pair<int, quint64> m_letGo;    // the key that was let go last, and when
    bool m_isEntered = false;           // no click has placed the cursor since the focus came
    QList<Left> m_left;                 // the places that something has come over, one after the other
};
