#include "sections/versionupdate/UpdateWindow.h"

#include "ane/kivpubfun.h"
#include "basic/Application.h"
#include "basic/ApplicationConfigure.h"
#include "basic/language/Say.h"
#include "runtime/app/Device.h"
#include "runtime/display/TextMarkup.h"
#include "utils/load/LoadFile.h"

#include <filesystem>

namespace game {

namespace {

std::string updater() // beside the application folder
{
    return std::filesystem::path(rt::File::application().path()).parent_path() / "quelmar.exe";
}

} // namespace

void UpdateWindow::show(rt::Sprite& contain, const rt::Value& data)
{
    data_ = data;
    saveFile_ = {};
    frame_ = rt::make<DownloadFrame>(contain, DownloadFrame::Texts{.title = say("updateWin_title"),
                                                                   .tip = say("updateWin_title_tip"),
                                                                   .text = rt::toText(data["updateTip"].orElse(" "))});
    LoadFile::instance().load({.url = std::string(data["updateUrl"].text()),
                               .name = std::string(data["updateName"].text()),
                               .sign = std::string(data["updateSign"].text()),
                               .isForce = data["forced"].truthy()},
                              rt::handler(this, &UpdateWindow::onLoad));
}

void UpdateWindow::hide()
{
    frame_ = nullptr;
    data_ = {};
}

void UpdateWindow::onLoad(RangeDownload::State state, std::int64_t loaded, std::int64_t total, const std::string& path)
{
    if (!frame_) return;
    if (state == RangeDownload::ERROR) return giveUp();
    frame_->setShare(double(loaded) / double(total));
    if (state == RangeDownload::COMPLETE) install(path);
}

void UpdateWindow::install(const std::string& path)
{
    saveFile_ = rt::File::documents().resolve(path);
    const auto isA = [&](std::string_view kind) { return saveFile_.name().find(kind) != std::string::npos; };
    if (isA(".zip") && ApplicationConfigure::PLANT_FORM == "windows") {
        frame_->setTip(say("updateWin_deCom_tip"));
        DelayCall::addFrameEvtFun(NAME, rt::function(this, &UpdateWindow::unpack), 1, 2); // once he can read that
        return;
    }
    if (isA(".apk")) kivpubfun::tryCall("installApk", {path});
    hide();
}

void UpdateWindow::unpack() { FUnZip::unZip(saveFile_, saveFile_.parent(), rt::handler(this, &UpdateWindow::onUnZip)); }

void UpdateWindow::onUnZip(FUnZip::State state)
{
    if (state == FUnZip::INITED || state == FUnZip::CHANGE) return;
    FUnZip::clear();
    if (state == FUnZip::ERROR) return hide();
    if (!rt::Device::instance().startProgram(updater(), {saveFile_.parent().path() + "/quelmar"})) return giveUp();
    saveFile_.remove();
    Application::exit();
}

void UpdateWindow::giveUp()
{
    rt::Device::instance().openAddress(data_["updateUrl"].text());
    hide();
}

} // namespace game
