// Downloads one large file, a newer client, piece by piece into the documents folder. What has come outlives a restart:
// the next load() of the same file goes on from there.
//
//     LoadFile::instance().load({.url = url, .name = "new.zip", .sign = sign}, rt::handler(this,
//     &UpdateWindow::onLoad));
//
// A lost network is waited for without a word.
#pragma once

#include "runtime/io/File.h"
#include "runtime/io/Http.h"

namespace game {

class LoadFile final : public rt::Counted
{
public:
    static constexpr auto NAME = "LoadFile";
    static LoadFile& instance() { return rt::singleton<LoadFile>(); }

    enum State
    {
        PROGRESS,
        COMPLETE, // whole and genuine; only now there is a path
        ERROR     // the end, until somebody calls load() again
    };
    using CallBack = rt::Handler<void(State state, std::int64_t loaded, std::int64_t total, const std::string& path)>;

    struct Package
    {
        std::string url;
        std::string name; // of the file
        std::string sign; // the maker's signature of its SHA-256; without it nothing is loaded
        bool isForce = false;
        bool checkWifi = false; // only in a wireless network
    };

    void init();
    bool isInit() const { return isInit_; }

    // Takes the place of another download. Of the one under way only the callback changes. Nothing before init().
    void load(const Package& package, const CallBack& callBack);
    void dispose(); // stops it; what has come stays

private:
    static constexpr std::int64_t singlePackSize = 524288, unknown = -1;

    void stop();
    void end(State state, const std::string& path = {});
    void waitAndRetry();

    void askSize();
    void onAnnounced(double loaded, double total);
    void onWholeReply(const rt::HttpReply& reply);
    void takeSize(std::int64_t size);

    void loadNextPack();
    void onPackAnnounced(double loaded, double total);
    void onPack(const rt::HttpReply& reply);
    bool append(const rt::Bytes& bytes) const;
    bool isGenuine() const;
    void finish();

    bool isInit_ = false;
    Package package_;
    CallBack completeCall_;
    rt::File saveFile_;
    std::int64_t apkSize_ = unknown, nowPackPos_ = 0, nowPackSize_ = 0;
    rt::Ref<rt::HttpCall> call_; // while a request is in progress
    std::uint32_t cheakTime_ = 0, stops_ = 0;
};

} // namespace game
