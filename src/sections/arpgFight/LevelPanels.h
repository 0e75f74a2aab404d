// What lies over a level while it does not go on. These belong to the level and are no screens; each is answered by a
// tap, a key or a game pad.
#pragma once

#include "basic/component/button/QmButton.h"
#include "runtime/display/Image.h"
#include "runtime/display/TextField.h"

namespace game {

// It hears the player's keys and pad, from a moment after it has come: he may still be striking.
class LevelOverlay : public rt::Sprite
{
public:
    void dispose() override;

protected:
    explicit LevelOverlay(int deafFrames);
    virtual void onControl(const std::string& control) = 0; // a press
    virtual void onFrame() { ++age_; }
    bool isDeaf() const { return age_ < deafFrames_; }

    int age_ = 0;

private:
    void onStatus(const rt::Event& event);

    int deafFrames_;
    bool isOpen_ = true;
};

class LevelPanel : public LevelOverlay
{
public:
    struct Choice
    {
        const char *key, *text;
        rt::Handler<void()> chosen;
    };

protected:
    LevelPanel(const std::string& title, std::vector<Choice> choices, int deafFrames);
    void onFrame() override;

    const rt::Ref<rt::Sprite> sheet_ = rt::make<rt::Sprite>(); // its origin is the middle of the stage

private:
    void onControl(const std::string& control) override;
    void choose(std::size_t index);
    void mark(std::size_t index);

    std::vector<Choice> choices_;
    std::vector<rt::Borrowed<QmButton>> buttons_;
    std::size_t marked_ = 0;
};

class PausePanel final : public LevelPanel // with a list of the controls
{
public:
    PausePanel(const rt::Handler<void()>& goOn, const rt::Handler<void()>& giveUp);
};

class ResultPanel final : public LevelPanel
{
public:
    ResultPanel(const rt::Value& result, const rt::Handler<void()>& quit);

private:
    void onFrame() override;

    rt::Ref<rt::Sprite> seal_ = rt::make<rt::Sprite>();
};

// Lines {who, text}, one after the other. Each stays for as long as it takes to read, or until a press.
class TalkBand final : public LevelOverlay
{
public:
    using Spoken = rt::Handler<void(const rt::Value& line)>; // at each one, and with nothing at the end
    TalkBand(const rt::Value& lines, const Spoken& spoken);
    void next();

private:
    void onControl(const std::string& control) override;
    void onFrame() override;

    rt::Value lines_;
    Spoken spoken_;
    rt::Ref<rt::TextField> who_, text_;
    int index_ = 0, framesLeft_ = 0;
};

} // namespace game
