// An option that a tap selects: a box, a mark over it and a text beside them.
//
// Options with the same group name belong together. In a group one of them is selected, at first the one that came
// first; or any number up to a greatest one, if the group is multi: then a tap also takes a selection back, and the
// oldest one goes for one too many.
#pragma once

#include "runtime/display/TextField.h"
#include "runtime/value/Pool.h"
#include "utils/events/TouchObject.h"

namespace game {

class OptionButton : public rt::Sprite
{
public:
    static constexpr auto NAME = "OptionButton";

    // --- Groups. They last while somebody is in them.
    static std::vector<rt::Ref<OptionButton>> getSltOpts(const rt::Key& group); // the one selected last at the end
    static rt::Value getSltTags(const rt::Key& group);
    using GroupCallBack = rt::Handler<void(const rt::Key& group)>;
    static void addGroupCallBack(const rt::Key& group, const GroupCallBack& callBack); // called after each tap on one
    static void removeGroupCallBack(const rt::Key& group);
    static void setGroupMulti(const rt::Key& group, bool isMulti);
    static void setGroupMaxSltNum(const rt::Key& group, int most); // -1: any number

    static rt::Ref<OptionButton> getOptionButton();
    static void disOptionButton(const rt::Ref<OptionButton>& option);

    ~OptionButton() override { leaveGroup(); }
    virtual void init(); // before anything else; it can be tapped from now on
    void sclear() override;

    rt::Value tag; // what it stands for, in the answers of getSltTags
    const rt::Key& groupName() const { return groupName_; }
    void setGroupName(const rt::Key& group);
    bool selected() const { return selected_; }
    void setSelected(bool isSelected);
    bool enabled() const { return enabled_; }
    virtual void setEnabled(bool isEnabled); // without it nothing changes the selection
    bool isMulti() const;

    // --- Look
    void setStyleImgA(const rt::Ref<rt::Node2D>& image); // the box; both stay the caller's
    void setStyleImgB(const rt::Ref<rt::Node2D>& image); // the mark
    int styleType() const { return styleType_; }
    void setStyleType(int type); // 0: the mark takes the box's place; else it comes on top
    const std::string& text() const { return text_; }
    void setText(const std::string& text);
    void setFontName(const std::string& name);
    void setFontSize(double size);
    std::uint32_t fontColor() const;
    virtual void setFontColor(std::uint32_t rgb);
    void setMultiline(bool isMultiline);
    void setHAlign(const std::string& align); // where the size is given

    // --- Place and size. With autoSize it is as large as what it shows.
    bool autoSize() const { return autoSize_; }
    void setAutoSize(bool isAuto);
    void setX(double x) override;
    void setY(double y) override;
    double width() const override;
    void setWidth(double width) override;
    double height() const override;
    void setHeight(double height) override;

protected:
    virtual rt::Key touchKey() const; // of its touch area, asked in init
    virtual void playSltSound() {}    // after each tap
    virtual void playUnSltSound() {}
    virtual void onUnselected() {}                                 // by whomever
    const rt::Ref<rt::TextField>& label() const { return label_; } // none without a text

private:
    void onTouch(const rt::Key& key, const rt::Key& type);
    void leaveGroup();
    void changeImage(rt::Ref<rt::Node2D>& image, const rt::Ref<rt::Node2D>& other, int place);
    void showSelection();
    void refreshText();
    void place();

    bool running_ = false, enabled_ = true, selected_ = false;
    rt::Key groupName_;
    rt::Ref<rt::Node2D> boxImage_, markImage_;
    int styleType_ = 0;

    rt::Ref<rt::TextField> label_; // while there is a text
    std::string text_, fontName_, align_ = "left";
    double fontSize_ = 0;
    std::uint32_t fontColor_ = 0;
    bool multiline_ = false;

    bool autoSize_ = true;
    double width_ = 0, height_ = 0; // as given; 0: not
};

} // namespace game
