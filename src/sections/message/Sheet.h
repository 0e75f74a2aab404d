// A part of a screen that is drawn once and then replaced. It owns what is put on it, and fills itself from
// the top:
//
//     const auto sheet = rt::make<Sheet>();        as wide as a window's frame
//     sheet->text(description);
//     sheet->line();
//     sheet->cost(rules::goldCost(99));
#pragma once

#include "basic/component/cost/CostCmpt.h"
#include "basic/component/text/QmTFStyle.h"
#include "basic/component/text/TextBox.h"
#include "basic/usrdtsystem/general/General.h"
#include "component/Placing.h"
#include "component/Taps.h"
#include "component/UiBaseConfig.h"
#include "component/base/BorrowedGroups.h"

namespace game {

class Sheet : public rt::Sprite
{
public:
    static constexpr auto NAME = "Sheet";
    static constexpr std::uint32_t DIMMED = 0x7B4E24, RAISED = 0x6EE06A, LOWERED = 0xFF6A55;

    explicit Sheet(double width = UiBaseConfig::downPubWin_Width(), double margin = UiBaseConfig::leftGap1())
        : width_(width),
          margin_(margin)
    {}
    rt::Rect contentBounds() const override { return {0, 0, width_, end}; }
    double width() const override { return width_; }
    double height() const override { return end; }
    double left() const { return margin_; }
    double right() const { return width_ - margin_; }
    double middle() const { return width_ / 2; }
    double end = 0;  // of what stands on it so far
    rt::Value price; // its last cost, for the command that takes it

    void clear() { parts_.giveBackAll(); }

    // --- Parts at places of their own
    template <class Part>
    auto add(Part part)
    {
        const auto node = parts_.keep(std::move(part), NAME);
        addChild(node);
        return node;
    }
    rt::Ref<QmTextfield> label(std::string_view words, double x, double y, int variant = 0,
                               const rt::Key& style = QmTFStyle::Proper_TF2);
    rt::Ref<QmImage> image(const rt::Key& name) { return add(QmImage::borrow(name, NAME)); }
    rt::Ref<QmImage> back(const rt::Key& name, const rt::Rect& box); // behind all that is there

    // --- Parts below each other: centre(*add(makeImage("palace", NAME, {0, 0, 400, 300})))
    void put(rt::Node2D& part, double x, double gap = UiBaseConfig::verSpace1()); // the gap is above it
    void centre(rt::Node2D& part, double gap = UiBaseConfig::verSpace1())
    {
        put(part, middle() - part.width() / 2, gap);
    }
    rt::Ref<QmTextfield> text(std::string_view words, int variant = 0); // in as many lines as it needs
    void title(std::string_view words);
    void line();
    // For typing. Scripts find it as "MODULE::key". The button stands at its right.
    rt::Ref<TextBox> field(const rt::Key& module, const TextBoxOptions& options,
                           const rt::Ref<rt::Node2D>& button = {});
    rt::Ref<CostCmpt> costOf(const rt::Key& costId); // a row of the table of costs
    rt::Ref<CostCmpt> cost(const rt::Value& list, bool showLeft = false, const std::string& title = "");

private:
    const double width_, margin_;
    BorrowedGroups parts_;
};

} // namespace game
