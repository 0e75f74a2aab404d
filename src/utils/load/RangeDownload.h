// Downloads one large file range by range. What has come outlives a restart: the settings remember the file's size, and
// the next start with the same file goes on from there. A lost network is waited for without a word.
#pragma once

#include "runtime/io/File.h"
#include "runtime/io/Http.h"

namespace game {

class RangeDownload : public rt::Counted
{
public:
    enum State
    {
        PROGRESS,
        COMPLETE, // whole and genuine; only now there is a path
        ERROR
    };
    using CallBack = rt::Handler<void(State state, std::int64_t loaded, std::int64_t total, const std::string& path)>;

    void init();
    bool isInit() const { return isInit_; }
    void dispose(); // stops it; what has come stays

protected:
    // The key is that of its record in the settings: {apkUrl, apkName, apkSize, forceWindowShow}.
    RangeDownload(const rt::Key& stateKey, std::int64_t packSize) : stateKey_(stateKey), packSize_(packSize) {}

    struct Job
    {
        std::string url;
        rt::File file;
        bool isForce = false;
        bool checkWifi = false; // only in a wireless network
    };
    // Takes the place of another job. False when this one is under way already: it goes on, with what is asked now.
    bool take(const Job& job, const CallBack& callBack);
    rt::Value remembered() const;
    void start(bool isResumed); // what lies there is a part of the file that is remembered
    void askSize();
    void stop();
    void tell(State state, const std::string& path = {}) const;
    void end(State state, const std::string& path = {}); // tells it, and nothing more until the next job

    const Job& job() const { return job_; }

    // --- Hooks
    virtual bool isGenuine() const { return true; }
    virtual void onLife() {}                                                   // a request leaves, or bytes come
    virtual void onRange(std::int64_t /*position*/, std::int64_t /*total*/) {} // it is about to be asked for
    virtual void onBadAnswer() { end(ERROR); }

private:
    static constexpr std::int64_t unknown = -1;

    void store(const std::string& url, const std::string& name, std::int64_t size, bool isForce) const;
    void waitAndRetry();
    void onAnnounced(double loaded, double total);
    void onWholeReply(const rt::HttpReply& reply);
    void takeSize(std::int64_t size);

    void loadNextPack();
    void onPackAnnounced(double loaded, double total);
    void onPack(const rt::HttpReply& reply);
    bool append(const rt::Bytes& bytes) const;
    void finish();

    const rt::Key stateKey_;
    const std::int64_t packSize_;
    bool isInit_ = false;
    Job job_;
    CallBack callBack_;
    std::int64_t apkSize_ = unknown, nowPackPos_ = 0, nowPackSize_ = 0;
    rt::Ref<rt::HttpCall> call_; // while a request is in progress
    std::uint32_t cheakTime_ = 0, stops_ = 0;
};

} // namespace game
