/*
 * Turns a uid into a styled name line. The reset stores style and texts, then hands the uid to the
 * base, which calls back into the refresh now and after later news.
 */
#include "basic/component/player/PName.h"

#include "component/UiBaseConfig.h"

namespace game {

namespace {

struct Style
{
    std::string_view name;
    const char* text;
    int variant;
    bool isSquare = false;
};
// The order matters: row 0 is the fallback and the one row that adds the uid.
constexpr Style STYLE_VEC[]{
    {PName::STYLE_DOWN_PUB_WIN_TITLE, QmTFStyle::Title_TF1, 1},
    {PName::STYLE_RANK_LIST_BAR_NAME, QmTFStyle::Rank_Name, 0},
    {PName::STYLE_GANG_LIST_BAR_NAME, QmTFStyle::Gang_ListTF, 0},
    {PName::STYLE_USER_ICON_BAR_NAME, QmTFStyle::Name_TF, 2},
    {PName::STYLE_USER_ICON_CITY_NAME, QmTFStyle::Title_TF2, 1, true},
    {PName::STYLE_MAIL_SENDER_NAME, QmTFStyle::EmailContent_TF, 2},
    {PName::STYLE_CITY_MINI_GEN_NAME, QmTFStyle::GenName_TF, 0},
    {PName::STYLE_GANG_MASTER_NAME, QmTFStyle::Gang_NameTF, 0},
};

} // namespace

void PName::resetPlayerName(const std::string& uid, std::string_view style, int hAlign, const std::string& head,
                            const std::string& tail, const std::string& defaultName)
{
    // A name that is not found gives index 8, and 8 % 8 is 0, so the lookup stays within the
    // table.
    style_ = std::size_t(std::ranges::find(STYLE_VEC, style, &Style::name) - STYLE_VEC) % std::size(STYLE_VEC);
    head_ = head;
    tail_ = tail;
    defaultName_ = defaultName;
    // This must come last, because it draws at once from the fields set above.
    setUsrId(uid, hAlign);
}

double PName::width() const
{
    return STYLE_VEC[style_].isSquare ? height() : 0.25 * UiBaseConfig::rightSideModStageW();
}

void PName::refreshUi()
{
    std::string name = rt::plainText(usrInfo()->nickName());
    // A legal uid without a name gets no default, as its name may still arrive.
    if (name.empty() && !isUidLegal()) name = defaultName_;
    if (style_ == 0) name += " " + UsrInfo::getAnonymousUid(uid());
    showText(STYLE_VEC[style_].text, STYLE_VEC[style_].variant, head_ + name + tail_);
}

} // namespace game
