// One download from the resource servers, which are tried in turn. It serves again and again, one resource at a time.
#pragma once

#include "runtime/io/Http.h"

namespace game {

class UpdateResLoader final : public rt::Counted
{
public:
    enum Code
    {
        CODE_SUCCESS,
        CODE_LOAD_ERR,  // every server failed
        CODE_STATE_ERR, // it is working
        CODE_VER_ERR,   // the item lacks something
        CODE_MISS_HEAD  // there are no servers
    };

    struct Item
    {
        std::string path; // as the handlers shall hear it
        std::string id;   // its name on the servers
        std::int64_t size = 0;
        std::int64_t most = 0; // bytes, after which it is not what was announced; 0: any number
        rt::Handler<void(const std::string& path, int code, const rt::Bytes& data, std::int64_t size)> comHandler;
        rt::Handler<void()> proHandler = {};
        double timeOut = 100'000; // milliseconds without a byte
        int retryTimes = 0;       // further rounds over the servers
        bool compress = true;     // what comes is to be inflated
    };

    int load(Item item); // any code but success refuses the item, and nobody is called
    void close();        // nobody is called

    // Busy until the completion handler has returned, so a download that it starts goes to another loader.
    bool isIdle() const { return !item_; }
    std::int64_t bytesLoaded() const { return bytesLoaded_; } // of the present attempt

    static void setHeadList(std::vector<std::string> headList); // of all loaders, from their next attempt on

private:
    void tryNextServer();
    void startTimer();
    void stop();

    void onProgress(double loaded, double total);
    void onReply(const rt::HttpReply& reply);
    void finish(Code code, const rt::Bytes& data = {});

    std::shared_ptr<const Item> item_;
    std::size_t server_ = 0;
    int rounds_ = 0;
    std::int64_t bytesLoaded_ = 0;
    rt::Ref<rt::HttpCall> call_;
    std::uint32_t timer_ = 0;
};

} // namespace game
