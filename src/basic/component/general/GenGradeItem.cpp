/*
 * Draws the line as a see-through dark ground with four texts centred at fixed shares of its
 * width, rebuilt from nothing at each call.
 */
#include "basic/component/general/GenGradeItem.h"

#include "component/Placing.h"
#include "runtime/display/Quad.h"

namespace game {

void GenGradeItem::setData(const std::string& name, int valueBefore, int limitBefore, int value, int limit)
{
    struct Column
    {
        std::string text;
        double middle; // as a share of the line
        int variant;
    };
    const Column columns[]{{name, 0.1, 0},
                           {rt::textOf(valueBefore, "/", limitBefore), 0.38, 1},
                           {"≯", 0.59, 1},
                           {rt::textOf(value, "/", limit), 0.81, 3}};
    removeAll();
    const auto ground = rt::make<rt::Quad>(lineWidth, lineHeight, 0);
    ground->setAlpha(0.35);
    addChild(ground);
    for (const auto& [text, middle, variant] : columns) {
        const auto words = makeText(QmTFStyle::Proper_TF2, text, variant);
        // The size is set before centring, which depends on it.
        words->setFontSize(0.7 * lineHeight);
        // The box has no width, so the text is centred on its x: a share of 0.38 gives 152.
        centreIn(*words, {middle * lineWidth, 0, 0, lineHeight});
        addChild(words);
    }
}

} // namespace game
