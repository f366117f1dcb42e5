#pragma once

#include "core/gamedata.h"
#include "device/messages/trainings.h"
#include "views/liveview.h"

// The buttons of live views, as rows of their declarations.

enum AnswerFlags {
    Plain = 0,
    Clicks = 1,  // with the click sound
    Held = 2,    // does nothing while the device is paused
};

ButtonPress answer(const char* path, int flags, std::function<void(TrainningTypeBaseView&)> action);

// Calls a method of the view with these values.
template <class View, class... Parameters, class... Values>
ButtonPress answer(const char* path, int flags, void (View::*method)(Parameters...), Values... values) {
    return answer(path, flags,
                  [=](TrainningTypeBaseView& view) { (static_cast<View&>(view).*method)(values...); });
}

// Sends a message with these values to the device.
template <class Message, class... Values>
ButtonPress sends(const char* path, int flags, Values... values) {
    return answer(path, flags, [=](TrainningTypeBaseView& view) { view.send<Message>(values...); });
}

ButtonPress direction(const char* path, int flags, E_SIGN_DIR dir);
ButtonPress numbered(const char* path, int flags, int index);  // one of the answers that the game numbers

// The four directions: the paths of up, down, left and right, or the folder of buttons with those names.
QList<ButtonPress> pad(const char* up, const char* down, const char* left, const char* right, int flags);
QList<ButtonPress> pad(const char* folder, int flags);
QList<ButtonPress> trainingPad();  // the kit's TrainingPad below "AllBtn"

// What a question is about: the whole check, or the eye or level that it is at.
enum class Scope { Check, Part };

// The same button with a question first. A yes counts only while what was asked about is still shown: the
// patient's own answers may have led on.
ButtonPress asking(const QString& question, ButtonPress button, Scope scope);

ButtonPress spread(const char* path = "spreadBt");  // opens the parameter popup
