#include "sections/arpgFight/LevelPanels.h"

#include "basic/component/button/QmButtonStyle.h"
#include "basic/language/Say.h"
#include "runtime/app/App.h"
#include "runtime/app/Facts.h"
#include "runtime/app/Input.h"
#include "runtime/display/Quad.h"
#include "sections/arpgFight/LevelLook.h"
#include "utils/sound/SoundManager.h"
#include "world/input/controlDevice/ControlDevice.h"
#include "world/manager/SceneManager.h"

namespace game {

using Look = LevelLook;
using world::ControlDevice;

namespace {

// Each text has four parts: what is done, and how by keys, by touch and by pad.
constexpr const char* controlRows[] = {"level_ctlHead",  "level_ctlMove",    "level_ctlAttack", "level_ctlJump",
                                       "level_ctlSkill", "level_ctlSpecial", "level_ctlDash",   "level_ctlAuto"};
constexpr double controlColumns[] = {-230, -85, 75, 220};

constexpr int enterFrames = 4, stampFrame = 9, stampFrames = 3;
constexpr int readFrames = 30; // whoever falls or wins still strikes for a moment, which must not close his result
constexpr int framesForLine = 22, framesForSign = 2;

double px(double design) { return Look::px(design); }

void label(rt::Sprite& sheet, const std::string& words, double x, double y, double size,
           std::uint32_t color = Look::ink)
{
    Look::centre(*Look::text(sheet, words, size, color), px(x), px(y));
}

} // namespace

LevelOverlay::LevelOverlay(int deafFrames) : deafFrames_(deafFrames)
{
    auto& device = ControlDevice::ofSystem();
    device.Init();
    device.addEventListener(ControlDevice::STATUS, rt::handler(this, &LevelOverlay::onStatus));
    // The scene's steps, for the stage's rate may be higher. One that is made during a pause hears them in it.
    world::SceneManager::instance().addEventListener(world::SceneManager::ENTER_FRAME,
                                                     rt::handler(this, &LevelOverlay::onFrame));
}

void LevelOverlay::dispose()
{
    if (std::exchange(isOpen_, false)) ControlDevice::ofSystem().Release();
    endLife();
    Sprite::dispose();
}

void LevelOverlay::onStatus(const rt::Event& event)
{
    if (!isDeaf() && rt::toNumber(event.data["code"]) > 0) onControl(event.data["level"].text());
}

// --- A sheet of paper with buttons

LevelPanel::LevelPanel(const std::string& title, std::vector<Choice> choices, int deafFrames)
    : LevelOverlay(deafFrames),
      choices_(std::move(choices))
{
    const auto shade = rt::make<rt::Quad>(Look::width(), Look::height(), Look::ink);
    shade->setAlpha(0.5);
    addChild(shade);
    addChild(sheet_);
    sheet_->moveTo(Look::width() / 2, Look::height() / 2);
    Look::centre(*Look::picture(*sheet_, "level_sheet"), 0, 0);
    label(*sheet_, title, 0, -208, 46);

    for (std::size_t index = 0; index < choices_.size(); ++index) {
        const auto button = buttons_.emplace_back(QmButton::borrow(QmButtonStyle::BtnC_V2, choices_[index].key)).ref();
        button->setText(say(choices_[index].text));
        button->setMouseEvtFun(rt::handler(this, [this, index] { choose(index); }));
        sheet_->addChild(button);
        Look::centre(*button, px(290) * (double(index) - double(choices_.size() - 1) / 2), px(208));
    }
    mark(0);
    setAlpha(0);
}

void LevelPanel::onFrame()
{
    LevelOverlay::onFrame();
    setAlpha(std::min(1.0, double(age_) / enterFrames));
}

void LevelPanel::onControl(const std::string& control)
{
    if (control == ControlDevice::LEFT || control == ControlDevice::UP) return mark(0);
    if (control == ControlDevice::RIGHT || control == ControlDevice::DOWN) return mark(choices_.size() - 1);
    if (choices_.size() == 1 || control == ControlDevice::A || control == ControlDevice::START) choose(marked_);
}

void LevelPanel::mark(std::size_t index)
{
    marked_ = index;
    for (std::size_t each = 0; each < buttons_.size(); ++each)
        buttons_[each]->setType(each == index ? 0 : 1);
}

// In the next turn, or the press would also be the hero's.
void LevelPanel::choose(std::size_t index) { rt::App::instance().after(0, choices_[index].chosen); }

PausePanel::PausePanel(const rt::Handler<void()>& goOn, const rt::Handler<void()>& giveUp)
    : LevelPanel(say("level_paused"), {{"Level_goOn", "level_goOn", goOn}, {"Level_giveUp", "level_giveUp", giveUp}}, 1)
{
    for (int row = 0; const auto* key : controlRows) {
        const auto parts = rt::split(say(key), "|");
        for (std::size_t column = 0; column < std::min(parts.size(), std::size(controlColumns)); ++column)
            label(*sheet_, parts[column], controlColumns[column], -138 + 39 * row, 23,
                  row == 0 || column == 0 ? Look::brown : Look::ink);
        ++row;
    }
}

ResultPanel::ResultPanel(const rt::Value& result, const rt::Handler<void()>& quit)
    : LevelPanel(result["win"].truthy() ? say("level_won") : say("level_lost"), {{"Level_quit", "level_quit", quit}},
                 readFrames)
{
    const std::pair<const char*, std::string> rows[] = {{"level_resultKills", rt::toText(result["killNum"])},
                                                        {"level_resultCombo", rt::toText(result["maxCombo"])},
                                                        {"level_resultTime", Look::clock(rt::toInt(result["time"]))}};
    for (double y = -92; const auto& [key, value] : rows) {
        label(*sheet_, say(key), -195, y, 30, Look::brown);
        label(*sheet_, value, -30, y, 54);
        y += 88;
    }
    Look::centre(*Look::picture(*seal_, result["win"].truthy() ? "level_sealWon" : "level_sealLost"), 0, 0);
    seal_->moveTo(px(165), 0);
    seal_->setRotation(-0.16);
    seal_->setVisible(false);
    sheet_->addChild(seal_);
}

void ResultPanel::onFrame()
{
    LevelPanel::onFrame();
    const double above = std::clamp(double(stampFrame + stampFrames - age_) / stampFrames, 0.0, 1.0);
    seal_->setVisible(age_ >= stampFrame);
    seal_->setAlpha(1 - 0.7 * above);
    Look::setScale(*seal_, 1 + 1.2 * above);
    if (age_ == stampFrame + stampFrames) SoundManager::instance().PlaySound("level_seal");
}

// --- Talk

TalkBand::TalkBand(const rt::Value& lines, const Spoken& spoken) : LevelOverlay(6), lines_(lines), spoken_(spoken)
{
    const double width = std::min(Look::width() - px(130), px(820)),
                 top = Look::height() - px(Look::isWide() ? 170 : 330);
    const auto ground = Look::picture(*this, "level_band");
    ground->setWidth(width * 1.5); // its ends are frayed
    ground->setHeight(px(190));
    Look::centre(*ground, Look::width() / 2, top + px(58));

    who_ = Look::text(*this, "", 28, Look::gold);
    who_->moveTo((Look::width() - width) / 2, top);
    text_ = Look::text(*this, "", 28);
    text_->setMultiLine(true);
    text_->setHAlign("left");
    text_->setWidth(width);
    text_->moveTo(who_->x(), top + px(44));
    rt::Input::instance().addEventListener(rt::Input::click, rt::handler(this, [this] {
                                               if (!isDeaf()) onControl(ControlDevice::A);
                                           }));
}

void TalkBand::next()
{
    const auto line = lines_[index_++];
    who_->setText(line["who"].text());
    text_->setText(line["text"].text());
    framesLeft_ = framesForLine + framesForSign * int(text_->text().size() / 3);
    age_ = 0;
    spoken_(line);
}

// The line ends with the next frame, or the press would also be the hero's.
void TalkBand::onControl(const std::string& control)
{
    if (world::SceneManager::instance().pause()) return; // it is meant for the panel above
    if (control == ControlDevice::A || control == ControlDevice::X || control == ControlDevice::START) framesLeft_ = 0;
}

void TalkBand::onFrame()
{
    LevelOverlay::onFrame();
    if (!world::SceneManager::instance().pause() && --framesLeft_ <= 0) next();
}

} // namespace game
