// What the steps of the wizard are made of.
#pragma once

#include "basic/component/button/QmButton.h"
#include "basic/component/text/QmTextfield.h"
#include "sections/message/Sheet.h"

namespace game {

// Words in a frame.
class TextBack final : public rt::Sprite
{
public:
    enum Type
    {
        HEADING = 1,
        PAGE = 5
    };
    void resetType(int type) { type_ = type; } // before its size
    void setWH(double width, double height, bool isMultiLine = false);
    void setText(std::string_view text);

    double width() const override { return box_.width; }
    double height() const override { return box_.height; }

private:
    int type_ = HEADING;
    rt::Rect box_;
    rt::Ref<QmTextfield> words_;
};

// The base of the steps' views. Each draws a new sheet whenever it has something else to show.
class StepView : public rt::Sprite
{
public:
    static constexpr auto WIZARD = "CreateCustGeneral"; // scripts find its buttons as "CreateCustGeneral_KEY"

    explicit StepView(double width) : width_(width) {}

protected:
    static constexpr double unchosen = 0.4; // the alpha of what he could have taken

    Sheet& newSheet(const rt::Key& headingKey = {});
    Sheet& sheet() const { return *sheet_; }
    rt::Ref<QmButton> addButton(const rt::Key& style, std::string_view key, std::function<void()> pressed);
    rt::Ref<QmButton> addTextButton(const rt::Key& textKey,
                                    std::function<void()> pressed); // its key is that of the text
    void addHint(const std::string& text);

private:
    const double width_;
    rt::Ref<Sheet> sheet_;
};

} // namespace game
