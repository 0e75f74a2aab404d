/*
 * Turns taps into selections and keeps the options of a group in step. Groups live in one map by
 * name and hold plain pointers, so an option leaves its group when it is cleared or destroyed. A
 * click goes through onTouch to setSelected, which updates the images and then has the group
 * reorder its members and unselect those at the front beyond its limit. Changes of text, font or
 * images end in place, which lays out the label and refits the touch area.
 */
#include "component/opt/OptionButton.h"

#include "component/UiBaseConfig.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

constexpr std::uint32_t disabledColor = 0xBAA685;

struct Group
{
    std::vector<OptionButton*> members; // those selected last at the end
    OptionButton::GroupCallBack callBack;
    bool isMulti = false;
    int most = 1;

    // With -1 it is the member count, so nobody has to go; a single-choice group ignores most.
    int limit() const { return !isMulti ? 1 : most == -1 ? int(members.size()) : most; }

    // One that is unselected moves to the front, and so past those that were looked at.
    void unselectAllBut(int kept)
    {
        for (int i = 0; i < int(members.size()) - kept; ++i)
            members[std::size_t(i)]->setSelected(false);
    }
    void reorder(OptionButton& option)
    {
        // An option that is still joining is not found, and the others stay as they are.
        if (members.size() < 2 || !std::erase(members, &option)) return;
        members.insert(option.selected() ? members.end() : members.begin(), &option);
        // Keeps at least one, so that the option just selected, now at the end, is not undone at
        // once. With a limit of 2 and the order C, A, B, selecting C gives A, B, C, and A is
        // unselected.
        if (option.selected()) unselectAllBut(std::max(limit(), 1));
    }
};

// Where it takes taps. A finger is higher than a line of text.
rt::Rect reachOf(const OptionButton& option)
{
    const double more = UiBaseConfig::px(8);
    return {option.x(), option.y() - more, option.width(), option.height() + 2 * more};
}

// A group may be told what it shall be before the first one joins.
std::unordered_map<rt::Key, Group>& groups()
{
    // Never destroyed, so options that die as the program ends can still leave their groups.
    static auto& all = *new std::unordered_map<rt::Key, Group>;
    return all;
}

Group* membersOf(const rt::Key& name) // none without members
{
    const auto found = groups().find(name);
    return found == groups().end() || found->second.members.empty() ? nullptr : &found->second;
}

rt::Pool<OptionButton>& pool()
{
    static rt::Pool<OptionButton> one(OptionButton::NAME, &OptionButton::sclear);
    return one;
}

} // namespace

// --- Groups

std::vector<rt::Ref<OptionButton>> OptionButton::getSltOpts(const rt::Key& group)
{
    std::vector<rt::Ref<OptionButton>> selected;
    if (const Group* found = membersOf(group))
        for (auto* member : found->members)
            if (member->selected_) selected.emplace_back(member);
    return selected;
}

rt::Value OptionButton::getSltTags(const rt::Key& group)
{
    const rt::Value tags = rt::array();
    for (const auto& option : getSltOpts(group))
        tags.push(option->tag);
    return tags;
}

void OptionButton::addGroupCallBack(const rt::Key& group, const GroupCallBack& callBack)
{
    // Unlike the two setters below, this creates no group: a callback for one without members is
    // dropped.
    if (Group* found = membersOf(group)) found->callBack = callBack;
}

void OptionButton::removeGroupCallBack(const rt::Key& group) { addGroupCallBack(group, {}); }

void OptionButton::setGroupMulti(const rt::Key& group, bool isMulti)
{
    Group& found = groups()[group];
    // Switching to multi starts with nothing selected, except what is disabled; setting multi
    // again changes nothing.
    if (isMulti && !found.isMulti) found.unselectAllBut(0);
    found.isMulti = isMulti;
}

void OptionButton::setGroupMaxSltNum(const rt::Key& group, int most)
{
    Group& found = groups()[group];
    found.most = most;
    found.unselectAllBut(found.limit());
}

bool OptionButton::isMulti() const
{
    const Group* group = membersOf(groupName_);
    return group && group->isMulti;
}

void OptionButton::setGroupName(const rt::Key& group)
{
    if (group == groupName_) return;
    leaveGroup();
    groupName_ = group;
    if (!group) return;
    auto& members = groups()[group].members;
    // Runs before the option is in the list, so reorder passes over it. The first to join is
    // selected, later ones are not.
    setSelected(members.empty());
    members.push_back(this);
}

// The last one to leave takes the group's callback and limits with it, so these must be set anew
// for the next members.
void OptionButton::leaveGroup()
{
    const auto found = groups().find(groupName_);
    if (found == groups().end()) return;
    std::erase(found->second.members, this);
    if (found->second.members.empty()) groups().erase(found);
}

// --- Life

rt::Ref<OptionButton> OptionButton::getOptionButton() { return pool().take(); }

void OptionButton::disOptionButton(const rt::Ref<OptionButton>& option)
{
    pool().giveBack(option, "有东西重复还给缓存，OptionButton");
}

void OptionButton::init()
{
    static int count = 0;
    // Later calls do nothing until sclear, which keeps the tag and the touch area from being made
    // twice.
    if (std::exchange(running_, true)) return;
    tag = rt::textOf(NAME, count++);
    TouchObjects::add(this, NAME, touchKey(), reachOf(*this), rt::handler(this, &OptionButton::onTouch));
}

rt::Key OptionButton::touchKey() const { return rt::toText(tag); }

void OptionButton::sclear()
{
    // Tells onTouch, if it is waiting for a callback, that the option was given back.
    running_ = false;
    TouchObjects::remove(this);
    setGroupName({});
    boxImage_ = markImage_ = nullptr;
    label_ = nullptr;
    Sprite::sclear();
}

void OptionButton::onTouch(const rt::Key&, const rt::Key& type)
{
    if (type != TouchType::CLICK || !enabled_) return;
    if (const Group* group = membersOf(groupName_)) {
        // In a single-choice group a tap on the selected one leaves it selected, yet the callback
        // still runs.
        setSelected(!group->isMulti || !selected_);
        // A copy, since the callback may empty the group and so erase the original.
        const GroupCallBack callBack = group->callBack;
        callBack(groupName_);
        if (!running_) return; // given back
    }
    selected_ ? playSltSound() : playUnSltSound();
}

void OptionButton::setSelected(bool isSelected)
{
    // A disabled option keeps its state, even when its group wants to unselect it.
    if (!enabled_ || isSelected == selected_) return;
    selected_ = isSelected;
    showSelection();
    if (!selected_) onUnselected();
    if (Group* group = membersOf(groupName_)) group->reorder(*this);
}

void OptionButton::setEnabled(bool isEnabled)
{
    enabled_ = isEnabled;
    refreshText();
}

// --- Images

void OptionButton::setStyleImgA(const rt::Ref<rt::Node2D>& image) { changeImage(boxImage_, image, 0); }

void OptionButton::setStyleImgB(const rt::Ref<rt::Node2D>& image) { changeImage(markImage_, image, -1); }

void OptionButton::changeImage(rt::Ref<rt::Node2D>& image, const rt::Ref<rt::Node2D>& other, int place)
{
    if (image == other) return;
    if (image) removeChild(image);
    image = other;
    if (image) insertChild(image, place);
    showSelection();
    refreshText();
}

void OptionButton::setStyleType(int type)
{
    styleType_ = type;
    showSelection();
}

void OptionButton::showSelection()
{
    if (boxImage_) boxImage_->setVisible(styleType_ != 0 || !selected_);
    if (markImage_) markImage_->setVisible(selected_);
}

// --- Text

void OptionButton::setText(const std::string& text)
{
    text_ = text;
    refreshText();
}

void OptionButton::setFontName(const std::string& name)
{
    fontName_ = name;
    refreshText();
}

void OptionButton::setFontSize(double size)
{
    fontSize_ = size;
    refreshText();
}

std::uint32_t OptionButton::fontColor() const
{
    if (!enabled_) return disabledColor;
    // A colour of 0 counts as not set, so black gives white.
    return fontColor_ ? fontColor_ : 0xFFFFFF;
}

void OptionButton::setFontColor(std::uint32_t rgb)
{
    fontColor_ = rgb;
    refreshText();
}

void OptionButton::setMultiline(bool isMultiline)
{
    multiline_ = isMultiline;
    refreshText();
}

void OptionButton::setHAlign(const std::string& align)
{
    align_ = align;
    refreshText();
}

void OptionButton::refreshText()
{
    if (text_.empty() && label_) removeChild(std::exchange(label_, nullptr));
    if (!text_.empty() && !label_) {
        label_ = rt::make<rt::TextField>(100, 100, "");
        addChild(label_);
    }
    if (label_) {
        label_->setText(text_);
        label_->setFontName(fontName_.empty() ? UiBaseConfig::bitmapFont() : fontName_);
        label_->setFontSize(fontSize_ > 0 ? fontSize_ : UiBaseConfig::fontSize2());
        label_->setColor(fontColor());
        label_->setMultiLine(multiline_);
        label_->setAutoSize(autoSize_);
        label_->setHAlign(autoSize_ ? "left" : align_);
    }
    place();
}

// --- Place and size

void OptionButton::place()
{
    if (label_) {
        const auto& image = boxImage_ ? boxImage_ : markImage_;
        const double left = image ? image->x() + image->width() + UiBaseConfig::OptionButton_TextGap() : 0;
        label_->setX(left);
        label_->setWidth(width() - left);
        label_->setHeight(label_->textHeight() + UiBaseConfig::px(10));
        // Centres the label on the image, so it needs the height set just above: an image at y 0
        // with height 40 and a label 30 high give y 5.
        label_->setY(image ? image->y() + image->height() / 2 - label_->height() / 2 : 0);
    }
    // The area is given in the parent's coordinates, so setX and setY must pass through here too.
    TouchObjects::setTouchSize(this, reachOf(*this));
}

void OptionButton::setAutoSize(bool isAuto)
{
    autoSize_ = isAuto;
    refreshText();
}

void OptionButton::setX(double x)
{
    Sprite::setX(x);
    place();
}

void OptionButton::setY(double y)
{
    Sprite::setY(y);
    place();
}

double OptionButton::width() const { return autoSize_ || width_ == 0 ? Sprite::width() : width_; }

double OptionButton::height() const { return autoSize_ || height_ == 0 ? Sprite::height() : height_; }

void OptionButton::setWidth(double width)
{
    // Ignored with autoSize and before init; turn autoSize off first to give a size.
    if (autoSize_ || !running_) return;
    write(width_, width);
    place();
}

void OptionButton::setHeight(double height)
{
    if (autoSize_ || !running_) return;
    write(height_, height);
    place();
}

} // namespace game
