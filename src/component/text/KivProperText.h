// A row with the name of a property at its left end and the value at its right end. A small icon may follow the name.
#pragma once

#include "basic/component/img/QmImage.h"
#include "basic/component/text/QmTextfield.h"

namespace game {

class KivProperText final : public rt::Sprite
{
public:
    static constexpr auto NAME = "KivProperText";

    // Icons 1 to 3 are a flag, a heart and swords; 0 is none.
    static rt::Ref<KivProperText> getKivProperText(const std::string& name, const std::string& value,
                                                   const rt::Key& style, int iconType = 0);
    static void disKivProperText(const rt::Ref<KivProperText>& row);
    static rt::Borrowed<KivProperText> borrow(const std::string& name, const std::string& value, const rt::Key& style,
                                              int iconType = 0);

    explicit KivProperText(const rt::Key& style);

    void resetName(const std::string& name);
    void resetProper(const std::string& value);
    void resetIconType(int type); // 0 leaves the one that is there

    double width() const override;
    void setWidth(double width) override;
    double height() const override { return name_->height(); }
    void setHeight(double height) override; // the size of the letters and of the icon

private:
    void place();

    const rt::Ref<QmTextfield> name_, value_;
    rt::Ref<QmImage> icon_;
    double width_ = 0; // 0 until it is given; then the value begins at the left end, too
};

} // namespace game
