// Downloads a newer client into the documents folder. After an error it rests until somebody calls load() again.
//
//     LoadFile::instance().load({.url = url, .name = "new.zip", .sign = sign}, rt::handler(this, &Update::onLoad));
#pragma once

#include "utils/load/RangeDownload.h"

namespace game {

class LoadFile final : public RangeDownload
{
public:
    static constexpr auto NAME = "LoadFile";
    static LoadFile& instance() { return rt::singleton<LoadFile>(); }
    LoadFile() : RangeDownload("loadFile", 524288) {}

    struct Package
    {
        std::string url;
        std::string name; // of the file, without any folder
        std::string sign; // the maker's signature of its SHA-256; without it nothing is loaded
        bool isForce = false;
        bool checkWifi = false; // only in a wireless network
    };
    // Takes the place of another download. Of the one under way only the callback changes. Nothing before init().
    void load(const Package& package, const CallBack& callBack);

private:
    void begin();
    bool isGenuine() const override;

    std::string sign_;
};

} // namespace game
