/*
 * Fills the round icon with a picture chosen by type, a caption and an optional text in the upper
 * right corner. The base reset comes first because it drops the marks; the corner text is kept in
 * a field and put back last.
 */
#include "basic/component/cirIcon/BtnCirIcon.h"

#include "component/Placing.h"

namespace game {

namespace {

// Indexed by BtnCirIcon::Type, so both must keep the same order.
constexpr std::array pictures{
    "btn_gobattle",         "cityDetail_general",   "btn_spy",    "btn_resource",      "sendsoldiers",
    "icon_pvpbtn_movecity", "icon_pvpbtn_watching", "pvp_gang",   "icon_pvp_xuanzhan", "icon_pvp_qixi",
    "pvp_refresh",          "btn_yanwutai",         "btn_fenghou"};

} // namespace

void BtnCirIcon::resetBtnCirIcon(int type, const std::string& caption, int sizeType)
{
    resetCirIconBase(sizeType);
    // A negative type becomes a huge unsigned number, so one test covers both ends.
    if (std::size_t(type) < pictures.size())
        put("picture", MIDDLE, makeImage(pictures[std::size_t(type)], NAME, normalBox()));
    const auto words = put("caption", MIDDLE, makeText(QmTFStyle::cirIconDownTF, caption));
    // The box has no height, so the caption is centred on a line: at y 75 for a width of 100.
    centreIn(*words, {0, 0.75 * normalIconWidth(), normalIconWidth(), 0});
    setUpRightText(upRightText_);
}

void BtnCirIcon::setUpRightText(const std::string& text)
{
    upRightText_ = text;
    drop("upRight");
    drop("upRightGround");
    if (text.empty()) return;
    const auto words = makeText(QmTFStyle::cirIconDownTF, text);
    words->setX(normalIconWidth() - words->width());
    put("upRightGround", MIDDLE, makeImage("mainbtn_cd", NAME, boxOf(*words)));
    put("upRight", MIDDLE, words);
}

} // namespace game
