#include "basic/chooseGame/ChooseGame.h"

#include "basic/ApplicationConfigure.h"
#include "basic/chooseGame/ChoicePanel.h"
#include "runtime/app/App.h"
#include "runtime/app/Facts.h"
#include "runtime/app/Stage.h"
#include "runtime/value/Convert.h"
#include "utils/Cookie.h"

namespace game {

namespace {

const rt::Key chooseGame{"chooseGame"}, aspectRatioState{"aspectRatioState"}, screenSizeKey{"screenSize"};

constexpr auto landscape = "landscape", portrait = "portrait";
const std::vector<std::string> orientations{landscape, portrait}, sizes{"size0", "size1", "size2", "size3"};
constexpr std::array factors{1.0, 0.92, 0.78, 0.68}; // of the screen, by size
constexpr int usualSize = 1;
constexpr ChooseGame::Size leastLandscape{960, 640}, leastPortrait{480, 760};
constexpr int windowSettlesMs = 80;

class Chooser : public rt::Counted
{
public:
    static Chooser& instance() { return rt::singleton<Chooser>(); }

    void start(const rt::Value& channel, const rt::Handler<void()>& done)
    {
        channel_ = channel;
        done_ = done;
        next();
    }

    void close()
    {
        panel_ = nullptr;
        rt::Stage::instance().backgroundColor = 0;
        const auto done = std::exchange(done_, {});
        if (isResized_)
            rt::App::instance().after(windowSettlesMs, done);
        else
            done();
    }

private:
    enum Step
    {
        BEFORE,
        ORIENTATION,
        SIZE
    };

    static rt::Value stored() { return Cookie::basic()[chooseGame]; }
    static void store(const rt::Key& key, const rt::Value& value)
    {
        Cookie::basic().ensure(chooseGame).set(key, value);
        Cookie::flush();
    }
    void setOrientation(const std::string& orientation)
    {
        orientation_ = orientation;
        store(aspectRatioState, orientation);
    }
    void setSize(int size)
    {
        size_ = std::clamp(size, 0, int(factors.size()) - 1);
        store(screenSizeKey, size_);
    }

    void next()
    {
        if (step_ == SIZE) return close();
        step_ = Step(step_ + 1);
        step_ == ORIENTATION ? settleOrientation() : settleSize();
    }

    void settleOrientation()
    {
        const rt::Value given = channel_["aspectRatio"];
        const auto& stage = rt::Stage::instance();
        if (given == "none") {
            setOrientation(rt::toText(stored()[aspectRatioState].orFalsy(landscape)));
            return panel().ask("titleStyle", orientations, orientation_ == portrait);
        }
        setOrientation(rt::toText(given.orFalsy(stage.width() > stage.height() ? landscape : portrait)));
        next();
    }

    void settleSize()
    {
        if (!channel_["setWHSize"].truthy()) return next();
        setSize(rt::toInt(stored()[screenSizeKey]));
        panel().ask("titleSize", sizes, size_);
    }

    ChoicePanel& panel()
    {
        if (panel_) return *panel_;
        rt::Stage::instance().backgroundColor = 0xFFFFFF;
        const auto& language = ApplicationConfigure::LANGUAGE;
        const bool isTraditional = language == ApplicationConfigure::LANGUAGE_TRADITIONAL;
        panel_ = rt::make<ChoicePanel>(isTraditional ? language : ApplicationConfigure::LANGUAGE_SIMPLIFIED,
                                       ChoicePanel::Answers{rt::handler(this, &Chooser::onChoice),
                                                            rt::handler(this, &Chooser::onConfirm),
                                                            rt::handler(this, &Chooser::onUsual)});
        return *panel_;
    }

    void onChoice(int choice)
    {
        if (step_ == ORIENTATION)
            setOrientation(orientations[std::size_t(choice)]);
        else
            setSize(choice);
    }

    void onConfirm()
    {
        const auto panel = panel_; // it is being clicked
        panel->clear();
        if (step_ == SIZE) resize();
        next();
    }

    void onUsual()
    {
        orientation_ = rt::toText(stored()[aspectRatioState].orFalsy(channel_["aspectRatio"].orFalsy(landscape)));
        size_ = std::clamp(rt::toInt(stored()[screenSizeKey].orElse(usualSize)), 0, int(factors.size()) - 1);
        step_ = SIZE;
        onConfirm();
    }

    void resize()
    {
        const auto& facts = rt::Facts::instance();
        const ChooseGame::Size screen{facts.usableWidth, facts.usableHeight};
        const auto size = ChooseGame::windowSize(screen, orientation_ == portrait, size_);
        rt::Stage::instance().setWindow((screen.width - size.width) / 2, (screen.height - size.height) / 2, size.width,
                                        size.height);
        isResized_ = true;
    }

    rt::Value channel_;
    rt::Handler<void()> done_;
    Step step_ = BEFORE;
    std::string orientation_;
    int size_ = 0;
    bool isResized_ = false;
    rt::Ref<ChoicePanel> panel_;
};

} // namespace

void ChooseGame::show(const rt::Value& channel, const rt::Handler<void()>& done)
{
    if (!channel.truthy()) return done();
    Chooser::instance().start(channel, done);
}

void ChooseGame::hide() { Chooser::instance().close(); }

ChooseGame::Size ChooseGame::windowSize(const Size& screen, bool isPortrait, int screenSize)
{
    const double factor = factors.at(std::size_t(screenSize));
    const auto [width, height] = screen;
    if (!isPortrait)
        return {std::max(int(width * factor), leastLandscape.width),
                std::max(int(height * (1 - (1 - factor) * 0.5)), leastLandscape.height)};
    const int base = width > height ? int(height / 1.7) : width;
    return {std::max(int(base * factor), leastPortrait.width), std::max(int(height * factor), leastPortrait.height)};
}

} // namespace game
