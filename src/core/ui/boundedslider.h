#pragma once

#include "platform/widgets.h"

// A number in steps between two bounds, to slide or to type: the kit's BoundedSlider, or any slider with a
// caption "Text" and a field.
class BoundedSlider : public Owner {
public:
    BoundedSlider(int low, int high, const QString& unit, double step = 1)
        : m_low(low), m_high(high), m_step(step), m_unit(unit) {}

    void attach(const Slider& slider, const InputField& input);  // once, in a view's Init
    void set(double value);                                      // too low a value becomes the lower bound
    int value() const { return static_cast<int>(m_value); }      // its whole part

    std::function<void(int)> onChange;  // a person has set it

private:
    void onMove(double share);
    void onEndEdit(QString text);
    void take(double value);  // rounds up to the next step

    const int m_low, m_high;
    const double m_step;
    const QString m_unit;
    Slider m_slider;
    InputField m_input;
    double m_value = 0;
};
