// Covers the game while it loads: a bar that runs to its target in so many frames, what is being done, and a tip. The
// player can do nothing meanwhile. At 100 % it fades out by itself.
//
//     ProgressBar::showProgress(NAME, 50, Languages::getLanguage("app_cfgRefresh"), 10);
//     ProgressBar::hideProgress(NAME, true, 5, rt::handler(&Application::logout));
#pragma once

#include "basic/component/img/QmImage.h"
#include "basic/component/text/QmTextfield.h"
#include "core/InputBlock.h"
#include "runtime/value/Subscribers.h"
#include "utils/DelayCall.h"

namespace game {

class ProgressBackBase;
class ProgressFilm;

class ProgressBar final : public rt::Counted
{
public:
    static constexpr auto NAME = "ProgressBar";
    static ProgressBar& instance() { return rt::singleton<ProgressBar>(); }
    ~ProgressBar() override;

    enum Background
    {
        PROCESSBAR_MOVIE = 0, // the painting of the login screen
        PROCESSBAR_IMG1,      // a picture
        PROCESSBAR_IMG2,      // what was on the screen, under the scroll and the sparks of a fight
        PROCESSBAR_IMG3,      // what was on the screen
        PROCESSBAR_IMG4,      // the two teams of the ennoblement war
        PROCESSBAR_IMG5,      // a film
        PROCESSBAR_NONE = 999
    };
    // The bar never goes back, and the background stays while it is shown.
    static void showProgress(const rt::Key& module, double pct, const std::string& msg, int time,
                             int bktype = PROCESSBAR_MOVIE);
    // Runs full and fades, each in so many frames, and calls then all who wait for it; nobody if it was not shown.
    // Without dispose it keeps its parts for the next time.
    static void hideProgress(const rt::Key& module, bool dispose = true, int hideTime = 5,
                             const rt::Handler<void()>& hideHandler = {});

    bool show() const { return bool(block_); }
    void refreshMsg(const std::string& msg);
    void hideContain() const; // for a picture of what lies beneath
    void showContain() const;
    void resetProcessBack(const rt::Key& plan = {}); // the strip at the bottom; none: its own

private:
    friend ProgressBar& rt::singleton<ProgressBar>();
    ProgressBar();

    void runTo(int percent, int frames);
    void onFrame();
    void draw(int percent);
    void leave(bool dispose);
    void hide();

    void build();
    void addBackground();
    void takeApart();
    void refreshInfo();
    void place();

    std::optional<InputBlock> block_; // while it is shown
    bool isFading_ = false, disposes_ = false;
    int background_ = PROCESSBAR_MOVIE;
    int current_ = 0, target_ = 0, from_ = 0; // percent
    int frame_ = 0, length_ = 0, hideTime_ = 0;
    rt::Subscribers<> hidden_{NAME};
    DelayCall::Key tick_ = 0;
    std::optional<std::pair<std::string, std::string>> informedOf_; // server and uid

    rt::Ref<rt::Sprite> root_; // while it is built
    rt::Ref<rt::Image> picture_;
    rt::Ref<ProgressBackBase> custBack_;
    rt::Ref<ProgressFilm> film_;
    rt::Borrowed<QmImage> strip_, bar_, fill_, light_;
    rt::Borrowed<QmTextfield> message_, percent_, tip_, uid_, version_;
};

} // namespace game
