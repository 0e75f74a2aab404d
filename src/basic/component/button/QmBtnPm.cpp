/*
 * Builds plain values that describe buttons and rows of them, without creating anything on the
 * screen. Single buttons come from getSglBtn(), directly or through the usual four names, and
 * getBtns() gathers up to four into a signed row. The helpers that choose a style by the number of
 * buttons go through rowOf() and end in getBtns() as well, so each row made here carries the sign
 * that isBtnsLegal() asks for.
 */
#include "basic/component/button/QmBtnPm.h"

#include "component/UiBaseConfig.h"
#include "runtime/value/Convert.h"

namespace game {

namespace {

// getBtns() looks for the first sign in each button, isBtnsLegal() for the second in a row.
const rt::Key buttonSign{"qmBtnSign"}, rowSign{"qmBtnArrSign"};
constexpr int maxButtons = 4;

// The numbers double as the bType values that getAtsBtnsFromObjs() accepts, so the order is fixed.
enum Name // as UiBaseConfig::getBtnName has them
{
    sure,
    cancel,
    yes,
    no
};
int colorOf(int name) { return name == cancel || name == no ? QmBtnPm::COLOR_GREEN : QmBtnPm::COLOR_RED; }

rt::Value usual(int name, std::string_view tag, std::string_view extKey = {})
{
    return QmBtnPm::getSglBtn(colorOf(name), UiBaseConfig::getBtnName(name), tag, extKey);
}

using Styles = std::array<const char*, maxButtons>; // by the number of buttons
// The index is the number of buttons less one: a single button takes B, three take G.
constexpr Styles usualStyles{QmBtnPm::NOR_BTN_STYLE_B, QmBtnPm::NOR_BTN_STYLE_C, QmBtnPm::NOR_BTN_STYLE_G,
                             QmBtnPm::NOR_BTN_STYLE_D};
constexpr Styles fullWindowStyles{QmBtnPm::NOR_BTN_STYLE_A, QmBtnPm::NOR_BTN_STYLE_C, QmBtnPm::NOR_BTN_STYLE_D,
                                  QmBtnPm::NOR_BTN_STYLE_D};

rt::Value rowOf(const Styles& styles, const rt::Value& first, const rt::Value& second, const rt::Value& third,
                const rt::Value& fourth)
{
    // Counts the buttons after the first, which keeps the index within 0 to 3. A first and a third
    // without a second give 1, the style for two.
    const auto more = std::size_t(!second.isNothing()) + !third.isNothing() + !fourth.isNothing();
    return QmBtnPm::getBtns(styles[more], 0, first, second, third, fourth);
}

} // namespace

// --- Buttons

rt::Value QmBtnPm::getSglBtn(int colorType, std::string_view btnName, std::string_view tag, std::string_view extKey,
                             bool mouseDownAutoRunning, std::string_view soundKey)
{
    // A colour outside 0 to 2 becomes red.
    const bool isColor = colorType >= COLOR_RED && colorType <= COLOR_YELLOW;
    const auto button = rt::record({{buttonSign, 1},
                                    {"type", isColor ? colorType : COLOR_RED},
                                    {"name", btnName},
                                    {"mouseDownAutoRunning", mouseDownAutoRunning}});
    // Empty texts are left out of the record; QmBtnList reads a missing extKey or soundKey as an
    // empty text.
    if (!tag.empty()) button.set("tag", tag);
    if (!extKey.empty()) button.set("extKey", extKey);
    if (!soundKey.empty()) button.set("soundKey", soundKey);
    return button;
}

// BTN_CONFIRM and BTN_SURE have the same word and colour and differ only in the tag that callbacks
// get.
rt::Value QmBtnPm::BTN_CONFIRM() { return usual(sure, BTN_KEY_CONFIRM); }
rt::Value QmBtnPm::BTN_SURE() { return usual(sure, BTN_KEY_SURE); }
rt::Value QmBtnPm::BTN_CANCEL() { return usual(cancel, BTN_KEY_CANCEL); }
rt::Value QmBtnPm::BTN_YES() { return usual(yes, BTN_KEY_YES); }
rt::Value QmBtnPm::BTN_NO() { return usual(no, BTN_KEY_NO); }

// --- Rows

rt::Value QmBtnPm::getBtns(std::string_view btnSytle, int verSpaceType, const rt::Value& btn0, const rt::Value& btn1,
                           const rt::Value& btn2, const rt::Value& btn3)
{
    const auto buttons = rt::array();
    for (const auto* button : {&btn0, &btn1, &btn2, &btn3}) {
        if (button->isNothing()) continue;
        const bool isOurs = (*button)[buttonSign] == 1;
        // A value without the sign is not trusted as a button: a nameless red one takes its place.
        // Its tag counts the buttons kept so far, so after one kept button it is "btn1", whatever
        // the number of the argument.
        buttons.push(isOurs ? *button : getSglBtn(COLOR_RED, "", rt::textOf("btn", buttons.size())));
    }
    return rt::record({{rowSign, 1}, {"btnSytle", btnSytle}, {"verSpaceType", verSpaceType}, {"btnPmObjVec", buttons}});
}

rt::Value QmBtnPm::getAtsBtns(const rt::Value& btn0, const rt::Value& btn1, const rt::Value& btn2,
                              const rt::Value& btn3)
{
    return rowOf(usualStyles, btn0, btn1, btn2, btn3);
}

rt::Value QmBtnPm::getFullWinBtns(const rt::Value& btn0, const rt::Value& btn1, const rt::Value& btn2,
                                  const rt::Value& btn3)
{
    return rowOf(fullWindowStyles, btn0, btn1, btn2, btn3);
}

rt::Value QmBtnPm::getCancelConfirmBtns(std::string_view extKey)
{
    // Cancel is first and so stands on the left; two buttons get style C.
    return getAtsBtns(usual(cancel, BTN_KEY_CANCEL, extKey), usual(sure, BTN_KEY_CONFIRM, extKey));
}

rt::Value QmBtnPm::getDefConfirmBtns(std::string_view extKey)
{
    return getAtsBtns(usual(sure, BTN_KEY_CONFIRM, extKey));
}

rt::Value QmBtnPm::getAtsBtnsFromObjs(const rt::Value& objects)
{
    std::array<rt::Value, maxButtons> buttons;
    // Descriptions after the fourth are dropped.
    const int count = std::min(objects.size(), maxButtons);
    if (count == 0) return nullptr;
    for (int i = 0; i < count; ++i) {
        const auto object = objects[i];
        const auto text = [&](const char* key) { return rt::toText(object[key].orElse("")); };
        const auto kind = object["bType"];
        // -1 lies outside the four names, so a bType that is not a whole number leaves the button
        // to its own type and name. With a usual bType those two are ignored: 1 gives a green
        // cancel button.
        const int usualName = kind.isInt() ? rt::toInt(kind) : -1;
        const bool isUsual = usualName >= sure && usualName <= no;
        const auto tag = text("tag");
        buttons[std::size_t(i)] = getSglBtn(isUsual ? colorOf(usualName) : rt::toInt(object["type"]),
                                            isUsual ? UiBaseConfig::getBtnName(usualName) : text("name"),
                                            tag.empty() ? rt::textOf("btn", i) : tag, text("extKey"),
                                            object["mouseDownAutoRunning"].truthy(), text("soundKey"));
        if (object["act"].truthy()) buttons[std::size_t(i)].set("act", object["act"]);
    }
    // Places that were not filled are still nothing, and getBtns() leaves them out.
    return getAtsBtns(buttons[0], buttons[1], buttons[2], buttons[3]);
}

bool QmBtnPm::isBtnsLegal(const rt::Value& list)
{
    // There is no false result: a wrong list ends in the exception, so callers need not test what
    // comes back.
    if (list[rowSign] != 1) throw rt::Error("必须使用   QmBtnPm.getBtns 方法 创建按钮参数！！！！");
    return true;
}

} // namespace game
