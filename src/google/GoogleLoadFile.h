// Downloads the expansion pack, and shows on the splash how far it is. It gives up for nothing but a refused
// permission: after a bad answer or a long silence it asks anew.
#pragma once

#include "utils/load/RangeDownload.h"

namespace game {

class GoogleLoadFile final : public RangeDownload
{
public:
    static GoogleLoadFile& instance() { return rt::singleton<GoogleLoadFile>(); }
    GoogleLoadFile() : RangeDownload("ggloadFile", 262144) {}

    static rt::File saveFile(); // where the device wants the pack
    static std::string progressText(std::int64_t position, std::int64_t total);

    void load(const std::string& url, const CallBack& callBack, bool checkWifi = false); // nothing before init()
    bool isRefused() const { return isRefused_; }                                        // the error was the last word

private:
    void onPermission(bool isGranted);
    void onSilence();
    void onLife() override;
    void onRange(std::int64_t position, std::int64_t total) override;
    void onBadAnswer() override;

    bool isRefused_ = false;
    std::uint32_t watchdog_ = 0;
};

} // namespace game
