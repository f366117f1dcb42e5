/*
 * Gives typed access to the items of the view kit by reading and writing their properties by name
 * and listening to their signals by signature. Each fits() tells from the properties, signals or
 * class of an item whether a wrapper suits it. The wrappers hold no state of their own: what they
 * return is read from the item at that moment. At the end stand the two functions that turn the
 * application's marks into rich text and protect foreign text from them.
 */
#include "platform/widgets.h"

#include <QQmlProperty>
#include <QQuickItem>
#include <QRegularExpression>

#include "platform/kititems.h"
#include "platform/pictures.h"

// A null item has nothing, so every fits() built on this or on raises() answers false for it.
static bool has(QQuickItem* item, const char* property) {
    return item && item->metaObject()->indexOfProperty(property) >= 0;
}

static bool raises(QQuickItem* item, const char* signal) {
    return item && item->metaObject()->indexOfSignal(signal) >= 0;
}

bool Graphic::fits(QQuickItem* item) { return has(item, "color"); }
QColor Graphic::color() const { return property("color").value<QColor>(); }
// Writing through QQmlProperty also removes a binding on the property, which could otherwise set
// the colour again later.
void Graphic::setColor(const QColor& color) const { QQmlProperty::write(item(), u"color"_s, color); }

bool Text::fits(QQuickItem* item) { return has(item, "text"); }

QString Text::text() const { return property("text").toString(); }

void Text::setText(const QString& text) const {
    // The format goes first, so that the new text is never read under the old one: a plain text
    // with angle brackets would be taken for tags for a moment.
    setProperty("textFormat", Qt::PlainText);
    setProperty("text", text);
}

void Text::setMarkup(const QString& markup) const {
    setProperty("textFormat", Qt::RichText);
    setProperty("text", markupToStyledText(markup));
}

// In pixels; a font whose size was set in points gives -1.
int Text::fontSize() const { return property("font").value<QFont>().pixelSize(); }

Qt::Alignment Text::alignment() const {
    // Both properties hold Qt's alignment flags, which use separate bits, so they can be joined
    // here and taken apart again by the masks in setAlignment.
    return Qt::Alignment(property("horizontalAlignment").toInt() | property("verticalAlignment").toInt());
}
void Text::setAlignment(Qt::Alignment alignment) const {
    setProperty("horizontalAlignment", static_cast<int>(alignment & Qt::AlignHorizontal_Mask));
    setProperty("verticalAlignment", static_cast<int>(alignment & Qt::AlignVertical_Mask));
}

void Text::setWrapping(bool wraps) const {
    constexpr int noWrap = 0, wrap = 4;  // as the view kit's texts number them
    setProperty("wrapMode", wraps ? wrap : noWrap);
}

bool Button::fits(QQuickItem* item) { return raises(item, "clicked()"); }
bool Button::interactable() const { return property("enabled").toBool(); }
void Button::setInteractable(bool interactable) const { setProperty("enabled", interactable); }
void Button::setDimmed(bool dimmed) const { setProperty("dimmed", dimmed); }

void Button::onPress(std::function<void(bool)> function) const {
    // A finger that comes back to the button is down again for the kit, but that is no new press.
    auto isDown = std::make_shared<bool>(false);
    // The flag is shared by both handlers and outlives this call. It is set before the function
    // hears of the press.
    hear("pressed()", [=] { function(*isDown = true); });
    hear("pressedChanged()", [*this, isDown, function] {
        // The exchange clears the flag, so one press gives one release. If the finger slides off
        // and comes back, the later changes find it false and say nothing.
        if (!property("pressed").toBool() && std::exchange(*isDown, false)) function(false);
    });
}

bool Toggle::fits(QQuickItem* item) { return has(item, "checked") && raises(item, "toggled()"); }
bool Toggle::isOn() const { return property("checked").toBool(); }
void Toggle::setOn(bool on) const { setProperty("checked", on); }
void Toggle::onToggle(std::function<void(bool)> function) const {
    hear("toggled()", [*this, function] { function(isOn()); });
}
void Toggle::onChange(std::function<void(bool)> function) const {
    hear("checkedChanged()", [*this, function] { function(isOn()); });
}

bool Slider::fits(QQuickItem* item) { return has(item, "value") && raises(item, "moved()"); }
double Slider::value() const { return property("value").toDouble(); }
void Slider::setValue(double value) const { setProperty("value", value); }
void Slider::onMove(std::function<void(double)> function) const {
    hear("moved()", [*this, function] { function(value()); });
}
void Slider::onChange(std::function<void(double)> function) const {
    hear("valueChanged()", [*this, function] { function(value()); });
}
void Slider::onPress(std::function<void(bool)> function) const {
    hear("pressedChanged()", [*this, function] { function(property("pressed").toBool()); });
}

bool Dropdown::fits(QQuickItem* item) { return has(item, "currentIndex") && raises(item, "activated(int)"); }
QStringList Dropdown::options() const { return property("model").toStringList(); }
void Dropdown::setOptions(const QStringList& options) const { setProperty("model", options); }
int Dropdown::index() const { return property("currentIndex").toInt(); }
void Dropdown::setIndex(int index) const {
    // With three options, 5 becomes 2 and -1 becomes 0. Without options the upper end is -1, and
    // the outer max makes it 0. The options must therefore be set before the index.
    setProperty("currentIndex", std::max(0, std::min(index, static_cast<int>(options().size()) - 1)));
}
void Dropdown::onChoose(std::function<void(int)> function) const {
    hear("activated(int)", [*this, function] {
        // A negative index means that nothing is chosen, and isn't reported.
        if (const int chosen = index(); chosen >= 0) function(chosen);
    });
}

bool InputField::fits(QQuickItem* item) { return raises(item, "textEdited()"); }
QString InputField::text() const { return property("text").toString(); }
void InputField::setText(const QString& text) const { setProperty("text", text); }
void InputField::onEdit(std::function<void(QString)> function) const {
    hear("textEdited()", [*this, function] { function(text()); });
}
void InputField::onEndEdit(std::function<void(QString)> function) const {
    hear("editingFinished()", [*this, function] { function(text()); });
}

bool Image::fits(QQuickItem* item) { return has(item, "picture"); }
QString Image::picture() const { return property("picture").toString(); }
void Image::setPicture(const QString& path) const { setProperty("picture", path); }
QSizeF Image::pictureSize() const { return pictureSizeOf(picture()); }

bool ScrollList::fits(QQuickItem* item) { return has(item, "list"); }
SceneObject ScrollList::content() const { return SceneObject(property("list").value<QQuickItem*>()); }
void ScrollList::clear() const {
    for (const SceneObject& child : content().children()) child.destroy();
}
// The margin lies above the content, so the top is at minus its height: with a margin of 20,
// contentY is -20.
void ScrollList::scrollToTop() const { setProperty("contentY", -property("topMargin").toDouble()); }

bool Curve::fits(QQuickItem* item) { return has(item, "thickness"); }
void Curve::draw(const QList<QPointF>& points, double thickness) const {
    setProperty("thickness", thickness);
    setProperty("points", QVariant::fromValue(points));
}

bool DragArea::fits(QQuickItem* item) { return qobject_cast<DragAreaItem*>(item) != nullptr; }
void DragArea::setDrag(const Drag& drag) const {
    // The cast checks nothing itself: the item must be one that fits() accepts.
    if (item()) static_cast<DragAreaItem*>(item())->drag = drag;
}

bool Canvas::fits(QQuickItem* item) { return has(item, "sortingOrder"); }
int Canvas::sortingOrder() const { return property("sortingOrder").toInt(); }
void Canvas::setSortingOrder(int order) const { setProperty("sortingOrder", order); }

QString markupToStyledText(const QString& markup) {
    struct Mark {
        QRegularExpression escaped;
        QString styled;
    };
    // The patterns look for marks in their escaped form. A colour may be a name or # with digits;
    // both closing marks become the same span end. A line break needs a tag, because rich text
    // treats it as a mere space.
    static const Mark marks[] = {
        {QRegularExpression(u"&lt;(/?b)&gt;"_s), u"<\\1>"_s},
        {QRegularExpression(u"&lt;color=(#?\\w+)&gt;"_s), u"<span style=\"color:\\1\">"_s},
        {QRegularExpression(u"&lt;size=(\\d+)&gt;"_s), u"<span style=\"font-size:\\1px\">"_s},
        {QRegularExpression(u"&lt;/(color|size)&gt;"_s), u"</span>"_s},
        {QRegularExpression(u"\n"_s), u"<br>"_s},
    };
    // Escaping comes first, so that just the marks listed above become tags again; any other angle
    // bracket, ampersand or quote stays a visible character.
    QString text = markup.toHtmlEscaped();
    for (const Mark& mark : marks) text.replace(mark.escaped, mark.styled);
    return text;
}

// With the joiner after the bracket, a foreign text that looks like a bold mark no longer matches
// the patterns in markupToStyledText, yet looks the same on the screen.
QString asMarkup(QString text) {
    constexpr QChar wordJoiner(0x2060);  // without a width
    return text.replace(u'<', u'<' + QString(wordJoiner));
}
