/*
 * Keeps a slider, its caption and a field on one whole number. Moves and typed text go through
 * take(), which calls onChange; set() alone doesn't.
 */
#include "core/boundedslider.h"

#include <cmath>

void BoundedSlider::attach(const Slider& slider, const InputField& input) {
    m_slider = slider;
    m_input = input;
    slider.onMove(Handler<void(double)>(this, &BoundedSlider::onMove));
    input.onEndEdit(Handler<void(QString)>(this, &BoundedSlider::onEndEdit));
}

void BoundedSlider::set(int value) {
    m_value = std::max(value, m_low);
    m_input.setText(QString::number(m_value));
    m_slider.find<Text>(u"Text"_s).setText(QString::number(m_value) + m_unit);
    // With bounds 10 and 50, the value 20 gives 0.25. The bounds must differ.
    m_slider.setValue(double(m_value - m_low) / (m_high - m_low));
}

void BoundedSlider::onMove(double share) {
    constexpr double noise = 1e-9;  // a whole number stays
    // Rounds up. With bounds 0 and 100, a share of 0.07 gives 7.000000000000001, which would
    // become 8 without the noise.
    take(static_cast<int>(std::ceil(share * (m_high - m_low) + m_low - noise)));
}

void BoundedSlider::onEndEdit(QString text) {
    bool isNumber = false;
    int typed = text.toInt(&isNumber);
    if (isNumber && typed != m_value) take(std::clamp(typed, m_low, m_high));
}

void BoundedSlider::take(int value) {
    set(value);
    if (onChange) onChange(m_value);
}
