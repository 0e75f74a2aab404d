// The button styles of the game by name. What each looks like says the configuration "qmBtnStyleCfg": properties of the
// button with their values, in the order in which they are set.
//
//     {"BtnC": {"styleArr": [{"clsName": "btn_red", "bkWidth": "ButtonC_W", "stateObj": "btn_red"},
//                            {"tfType": 0}, {"clsName": "btn_green", "tfType": 1}]}}
//
// The first element is the base; each of the others is a variant that is laid over it, numbered from 0.
#pragma once

#include "runtime/value/Value.h"

namespace game {

class QmButtonStyle
{
public:
    static constexpr auto NAME = "QmButtonStyle";

#define STYLE(name) static constexpr auto name = #name;
#include "basic/component/button/QmButtonStyle.inc"
#undef STYLE

    // Null when there is none.
    static rt::Value getBtnObjArr(const rt::Key& tag);
    static rt::Value getBtnStateObj(const rt::Key& key); // how a button looks in each of its states
};

} // namespace game
