/*
 * Chooses the buttons of the two panels, sums up their red points and countdowns for the buttons
 * that stand for those panels, and lays the shown ones out in a grid. resetTipBtnList fills
 * cacheAtvBtns_ before it resets the base, because atvBtns answers from there.
 */
#include "sections/mainWindow/otherclass/BtnListTip.h"

namespace game {

// --- The two lists

GBtnList::Keys BtnListTip::totalTipBtns_tehui()
{
    if (isReviewBuild()) return {"shouchong", "chongzhi", "baocang", "yuedanping"};
    return MainBtn::keysAt(MainBtn::Look::OFFERS);
}

GBtnList::Keys BtnListTip::totalTipBtns_fuli()
{
    if (isReviewBuild()) return {"dianmao", "yidaizhao"};
    return MainBtn::keysAt(MainBtn::Look::WELFARE);
}

bool BtnListTip::isAnyShowing(const Keys& keys)
{
    return std::ranges::any_of(keys, [](const rt::Key& key) { return MainBtn::isMainBtnShowing(key); });
}

bool BtnListTip::wantsRedPoint(const Keys& keys)
{
    return std::ranges::any_of(keys, [](const rt::Key& key) {
        // A key may have no test. The test itself runs last, only for a button that is shown and
        // may be used.
        const auto test = MainBtnRp::getRptCallBack(key);
        return test && MainBtn::isMainBtnShowing(key) && MainBtn::isBtnStateLegal(key) && test();
    });
}

int BtnListTip::getFuLiCdSeconds()
{
    int shortest = 0;
    // Here 0 means none found yet, so countdowns of 0, 50 and 30 give 30.
    for (const rt::Key& key : totalTipBtns_fuli())
        if (const int seconds = MainBtnCall::getBtnCdFun(key)(); seconds > 0 && (!shortest || seconds < shortest))
            shortest = seconds;
    return shortest;
}

// --- The grid

void BtnListTip::resetTipBtnList(const Keys& keys, bool isLeft, const Click& click)
{
    std::vector<std::pair<rt::Key, bool>> ranked; // each with whether it may be used
    for (const rt::Key& key : keys)
        if (MainBtn::isMainBtnShowing(key)) ranked.emplace_back(key, isBtnStateLegal(key));
    // With A and B dimmed and C usable, A changes places with C, which gives C, B, A. The usable
    // ones keep their order.
    for (auto one = ranked.begin(); one != ranked.end(); ++one) // by exchange, which shuffles the dimmed ones
        for (auto later = one + 1; later != ranked.end(); ++later)
            if (later->second > one->second) std::swap(*one, *later);

    // Rounded up: 9 buttons give (9 + 3) / 4 = 3 rows, and none give 0.
    cacheAtvBtns_.assign((ranked.size() + maxCol - 1) / maxCol, {});
    for (std::size_t i = 0; i < ranked.size(); ++i) {
        Keys& row = cacheAtvBtns_[i / maxCol];
        // At the right each row is filled from its front, so 1, 2, 3, 4 become 4, 3, 2, 1 and the
        // first stands outermost.
        row.insert(isLeft ? row.end() : row.begin(), ranked[i].first);
    }
    GBtnList::resetBtnList(click, isLeft ? PST_TYPE_UP_LEFT : PST_TYPE_UP_RIGHT);
}

void BtnListTip::disposeUiFun()
{
    cacheAtvBtns_.clear();
    MainBtnList::disposeUiFun();
}

} // namespace game
