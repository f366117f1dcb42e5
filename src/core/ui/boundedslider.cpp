#include "core/ui/boundedslider.h"

#include <cmath>

#include "core/overlays/dialogs.h"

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
    text = asciiNumber(text).remove(m_unit, Qt::CaseInsensitive);  // the unit may be typed, too
    const double typed = text.toDouble(&isNumber);
    isNumber &= std::isfinite(typed);
    if (isNumber && typed != m_value) return take(std::clamp<double>(typed, m_low, m_high));
    set(m_value);  // the field shows what counts
    if (!isNumber && !text.isEmpty()) CommonTools::refuse(format(u"请输入{0}至{1}之间的数字", m_low, m_high));
}

void BoundedSlider::take(double value) {
    constexpr double noise = 1e-9;  // so that a rounding error doesn't lift a value by a step
    set(std::ceil(value / m_step - noise) * m_step);
    if (onChange) onChange(this->value());
}
