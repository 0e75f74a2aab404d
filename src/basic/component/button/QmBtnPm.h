// Describes the rows of buttons under windows and message boxes, at most four in a row:
//
//     QmBtnPm::getAtsBtns(QmBtnPm::BTN_CANCEL(), QmBtnPm::getSglBtn(QmBtnPm::COLOR_RED, "Buy", "buy"))
//
// A row {btnSytle, verSpaceType, btnPmObjVec} holds buttons {type, name, tag, extKey, mouseDownAutoRunning, soundKey}.
// They go with the parameters of screens. A sign in each says that it was made here.
#pragma once

#include "runtime/value/Value.h"

namespace game {

class QmBtnPm
{
public:
    static constexpr auto NAME = "QmBtnPm";
    static constexpr int COLOR_RED = 0, COLOR_GREEN = 1, COLOR_YELLOW = 2;
    static constexpr auto NOR_BTN_STYLE_A = "NOR_BTN_STYLE_A", NOR_BTN_STYLE_B = "NOR_BTN_STYLE_B",
                          NOR_BTN_STYLE_C = "NOR_BTN_STYLE_C", NOR_BTN_STYLE_D = "NOR_BTN_STYLE_D",
                          NOR_BTN_STYLE_G = "NOR_BTN_STYLE_G";
    static constexpr auto BTN_KEY_CANCEL = "cancel", BTN_KEY_CONFIRM = "confirm", BTN_KEY_SURE = "sure",
                          BTN_KEY_YES = "yes", BTN_KEY_NO = "no";

    // --- A button. Its tag is what callbacks tell it by.
    static rt::Value getSglBtn(int colorType, std::string_view btnName, std::string_view tag,
                               std::string_view extKey = {}, bool mouseDownAutoRunning = false,
                               std::string_view soundKey = {});
    static rt::Value BTN_CONFIRM();
    static rt::Value BTN_SURE();
    static rt::Value BTN_CANCEL();
    static rt::Value BTN_YES();
    static rt::Value BTN_NO();

    // --- A row. Places without a button are left out.
    static rt::Value getBtns(std::string_view btnSytle, int verSpaceType = 0, const rt::Value& btn0 = {},
                             const rt::Value& btn1 = {}, const rt::Value& btn2 = {}, const rt::Value& btn3 = {});
    // With the style that their number asks for; the first one always counts.
    static rt::Value getAtsBtns(const rt::Value& btn0, const rt::Value& btn1 = {}, const rt::Value& btn2 = {},
                                const rt::Value& btn3 = {});
    static rt::Value getFullWinBtns(const rt::Value& btn0, const rt::Value& btn1 = {}, const rt::Value& btn2 = {},
                                    const rt::Value& btn3 = {}); // in windows that fill the screen
    static rt::Value getCancelConfirmBtns(std::string_view extKey = {});
    static rt::Value getDefConfirmBtns(std::string_view extKey = {});
    // From plain descriptions {bType, type, name, tag, ...}, where a bType of 0 to 3 is sure, cancel, yes or no.
    // Message boxes do their "act" with Utils::executeCall. Null when there is none.
    static rt::Value getAtsBtnsFromObjs(const rt::Value& objects);

    static rt::Value copyBtnArrPm(const rt::Value& list) { return rt::deepCopy(list); }
    static bool isBtnsLegal(const rt::Value& list); // throws unless it was made here
};

} // namespace game
