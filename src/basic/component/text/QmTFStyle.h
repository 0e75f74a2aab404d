// The text styles of the game by name. What each looks like says the configuration "qmTFStyleCfg":
//
//     {"Cost_TF": [{"fontName": "bitmapFont", "fontSize": "fontSize2"},
//                  {"color": "fontColor3"}, {"color": "fontColor7"}]}
//
// The first element is the base; each of the others is a variant that is laid over it, numbered from 0.
#pragma once

#include "runtime/value/Value.h"

namespace game {

class QmTFStyle
{
public:
    static constexpr auto NAME = "QmTFStyle";

#define STYLE(name) static constexpr auto name = #name;
#include "basic/component/text/QmTFStyle.inc"
#undef STYLE

    // Never empty: names without a definition have a plain white look.
    static rt::Value getTextObjArr(const rt::Key& style);
};

} // namespace game
