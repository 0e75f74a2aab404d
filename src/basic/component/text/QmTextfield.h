// The text of all screens. Its style gives it font, size and colour; variants of the style stand for states:
//
//     const auto price = keep(QmTextfield::borrow(QmTFStyle::Price_TF));      in a window, which gives it back
//     price->setText("500");
//     price->setType(1);                                                      too dear
//
// It begins as one line whose box is the text. Set multiLine, and the width counts.
#pragma once

#include "basic/component/text/QmTFStyle.h"
#include "runtime/display/TextField.h"
#include "runtime/value/Pool.h"

namespace game {

class QmTextfield : public rt::TextField
{
public:
    static constexpr auto NAME = "QmTextfield";

    static rt::Ref<QmTextfield> getQmTextfield(const rt::Key& style);
    static void disQmTextfield(const rt::Ref<QmTextfield>& field);
    static rt::Borrowed<QmTextfield> borrow(const rt::Key& style);

    QmTextfield() : TextField(400, 400, "") {} // without a style yet

    const rt::Key& styleStr() const { return styleStr_; }
    void resetTextStyle(const rt::Key& style); // another style, with its variant 0
    void setType(int variant);                 // one that the style does not have changes nothing

    // --- Only where the size does not follow from the text
    void setWidth(double width) override;
    void setHeight(double height) override;

    // --- Only styles decide these
    void setIsStroke(bool) override {}
    void setStrokeColor(std::uint32_t) override {}
    void setAutoScale(bool) override {}

    void sclear() override;

protected:
    void drawContent(rt::Renderer2D& renderer) override;

private:
    void apply(const rt::Value& look, double widthScale = 1);
    void onFont(const rt::Key& slot);

    rt::Key styleStr_;
    rt::Value style_;
};

} // namespace game
