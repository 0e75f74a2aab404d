// The few steps from which widgets put their parts together. What is made here ends with its last holder.
//
//     const auto price = makeText(QmTFStyle::Price_TF, "500");
//     centreIn(*price, boxOf(*plate));
//     addChild(price);
#pragma once

#include "basic/component/img/QmImage.h"
#include "basic/component/text/QmTextfield.h"

namespace game {

rt::Ref<QmTextfield> makeText(const rt::Key& style, std::string_view text, int variant = 0);
// From top to bottom; without a size, in that of the style.
rt::Ref<rt::Sprite> makeColumn(const rt::Key& style, std::string_view text, int variant = 0, double fontSize = 0);
rt::Ref<QmImage> makeImage(const rt::Key& name, const rt::Key& module, const rt::Rect& box); // fills the box

rt::Rect boxOf(const rt::Node2D& node); // in its parent, by the size that it reports
void centreIn(rt::Node2D& node, const rt::Rect& box);
void putRightOf(rt::Node2D& node, const rt::Node2D& other, double gap = 0); // halfway down that one
void setScale(rt::Node2D& node, double scale);
void shrinkTo(QmTextfield& line, double width); // smaller letters, if it is wider

} // namespace game
