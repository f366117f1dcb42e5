#pragma once

#include "platform/widgets.h"

// Established, and without a caller here: use onPress() of the widgets (platform/widgets.h) and the view
// kit's Progress instead. Small behaviours that views attach to their widgets.

// Shrinks a button while it is pressed, and tells when a finger comes and goes.
class ButtonHandler : public Owner {
public:
    explicit ButtonHandler(const Button& button) : m_button(button) {
        button.onPress(Handler<void(bool)>(this, &ButtonHandler::OnPointer));
    }
    void Init(std::function<void()> downAction, std::function<void()> upAction) {
        mPointerDownCallback = std::move(downAction);
        mPointerUpCallback = std::move(upAction);
    }

private:
    void OnPointer(bool isDown) {
        m_button.setScale(isDown ? 0.95 : 1);
        if (const auto& callback = isDown ? mPointerDownCallback : mPointerUpCallback) callback();
    }

    Button m_button;
    std::function<void()> mPointerDownCallback;
    std::function<void()> mPointerUpCallback;
};

// Tells when a person takes hold of a slider and lets it go, each time with its value.
class SliderExpand : public Owner {
public:
    explicit SliderExpand(const Slider& slider) : m_slider(slider) {
        slider.onPress(Handler<void(bool)>(this, &SliderExpand::OnPointer));
    }

    std::function<void(double)> onBeginDrag;
    std::function<void(double)> onEndDrag;

private:
    void OnPointer(bool isDown) {
        if (const auto& event = isDown ? onBeginDrag : onEndDrag) event(m_slider.value());
    }

    Slider m_slider;
};

// The progress bar and the two texts of a scene change: the first three children of their object.
struct CutsceneProgress {
    explicit CutsceneProgress(const SceneObject& object)
        : slider(object.children().value(0).as<Slider>()),
          text(object.children().value(1).as<Text>()),
          textBFB(object.children().value(2).as<Text>()) {
        Instance = this;
        slider.setValue(0);
    }
    ~CutsceneProgress() {
        if (Instance == this) Instance = nullptr;
    }
    CutsceneProgress(const CutsceneProgress&) = delete;

    static inline CutsceneProgress* Instance = nullptr;  // the latest
    Slider slider;
    Text text;
    Text textBFB;
};
