#pragma once

#include "platform/widgets.h"

// A whole number between two bounds, to slide or to type: the kit's BoundedSlider, or any slider with a
// caption "Text" and a field.
class BoundedSlider : public Owner {
public:
    BoundedSlider(int low, int high, const QString& unit) : m_low(low), m_high(high), m_unit(unit) {}

    void attach(const Slider& slider, const InputField& input);  // once, in a view's Init
    void set(int value);                                         // below the lower bound: that one
    int value() const { return m_value; }

    std::function<void(int)> onChange;  // a person has set it

private:
    void onMove(double share);
    void onEndEdit(QString text);
    void take(int value);

    const int m_low, m_high;
    const QString m_unit;
    Slider m_slider;
    InputField m_input;
    int m_value = 0;
};
