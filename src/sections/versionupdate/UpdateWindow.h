// Fetches a newer client before the player's eyes and hands it to whoever installs it: the updater of a desktop, or the
// installer of a phone. Where that fails, its address opens in the browser.
#pragma once

#include "sections/resource/DownloadFrame.h"
#include "utils/load/FUnZip.h"
#include "utils/load/RangeDownload.h"

namespace game {

class UpdateWindow final : public rt::Counted
{
public:
    static constexpr auto NAME = "UpdateWindow";
    static UpdateWindow& instance() { return rt::singleton<UpdateWindow>(); }

    void show(rt::Sprite& contain, const rt::Value& data); // the server's record: VersionUpdate.h
    void hide();
    bool isShown() const { return bool(frame_); }

private:
    friend UpdateWindow& rt::singleton<UpdateWindow>();
    UpdateWindow() = default;

    void onLoad(RangeDownload::State state, std::int64_t loaded, std::int64_t total, const std::string& path);
    void install(const std::string& path);
    void unpack();
    void onUnZip(FUnZip::State state);
    void giveUp();

    rt::Value data_;
    rt::File saveFile_;
    rt::Ref<DownloadFrame> frame_;
};

} // namespace game
