#include "core/ui/boundedslider.h"

#include <cmath>

void BoundedSlider::attach(const Slider& slider, const InputField& input) {
    m_slider = slider;
    m_input = input;
    slider.setProperty("keyStep", m_step / (m_high - m_low));
    slider.onMove(Handler<void(double)>(this, &BoundedSlider::onMove));
    input.onEndEdit(Handler<void(QString)>(this, &BoundedSlider::onEndEdit));
}

void BoundedSlider::set(double value) {
    m_value = std::max<double>(value, m_low);
    m_input.setText(QString::number(m_value));
    m_slider.find<Text>(u"Text"_s).setText(QString::number(m_value) + m_unit);
    m_slider.setValue((m_value - m_low) / (m_high - m_low));
}

void BoundedSlider::onMove(double share) { take(share * (m_high - m_low) + m_low); }

void BoundedSlider::onEndEdit(QString text) {
    bool isNumber = false;
    text = asciiNumber(text);
    double typed = m_step == 1 ? text.toInt(&isNumber) : text.toDouble(&isNumber);
    if (!isNumber || std::isnan(typed))
        set(m_value);  // the field shows what counts
    else if (typed != m_value)
        take(std::clamp<double>(typed, m_low, m_high));
}

void BoundedSlider::take(double value) {
    constexpr double noise = 1e-9;  // a value on a step stays
    set(std::ceil(value / m_step - noise) * m_step);
    if (onChange) onChange(this->value());
}
