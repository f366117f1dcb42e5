#pragma once

#include <QtGlobal>

// What a person wants with a press. It holds until something else is pressed, chosen or typed: an answer that
// comes later opens, closes and replaces nothing any more.
//
//     const Intent intent;
//     Resp reply = co_await answer;
//     if (intent.holds()) open(reply);
class Intent {
public:
    Intent();
    bool holds() const;

    static void change();  // called by the widgets of the kit
    static void watchTyping();
    static inline bool isAside = false;  // what is pressed now answers a dialog that came by itself

private:
    quint64 m_number;
};
