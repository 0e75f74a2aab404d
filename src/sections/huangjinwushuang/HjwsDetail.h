// The detail page of either horde event, and the three pages behind its two tabs.
#pragma once

#include "sections/huangjinwushuang/WuShuangWin.h"

namespace game {

class HjwsDetail final : public AtvPage
{
public:
    explicit HjwsDetail(WuShuangWin& window) : window_(window) {}

    int sltIndex = 0; // 0 the fight or the prize, 1 the ranking
    void refreshPage();
    void setCanRank();
    void onAnswer(const rt::Value& data);

    void close() override;

private:
    void compose() override;
    void onTab(int index);

    WuShuangWin& window_;
    AtvPages pages_;
};

// He chooses a general, the server names the level, and the general goes there.
class HjwsFight final : public AtvPage
{
public:
    explicit HjwsFight(WuShuangWin& window) : window_(window) {}
    void enter(const rt::Value& level); // {url, everIn}

private:
    void compose() override;
    void drawNextPrize(const rt::Rect& box);
    void pick();
    void onPicked();
    void send();
    void wait();
    bool isLate() const;
    bool hasLeft() const;

    WuShuangWin& window_;
    rt::Key heroKey_; // while the answer is awaited
    int secondsWaited_ = 0;
};

class HjwsPrize final : public AtvPage
{
public:
    explicit HjwsPrize(WuShuangWin& window) : window_(window) {}

private:
    void compose() override;

    WuShuangWin& window_;
};

class HjwsRank final : public AtvPage
{
public:
    explicit HjwsRank(WuShuangWin& window) : window_(window) {}

    bool canRank = true;                   // it asks for the list at its next refresh
    void setList(const rt::Value& answer); // {rank: [{uid, killNum}], place: his own or -1, killNum}

private:
    void compose() override;

    WuShuangWin& window_;
    rt::Value answer_;
};

} // namespace game
