// Carries one request at a time for the queue: its attempts on one address after the other, their time-out, and the
// decoding of pictures.
#pragma once

#include "utils/net/Net.h"

namespace game {

struct NetItem
{
    std::uint32_t id = 0;
    rt::HttpRequest request;
    NetDataType dataType = NetDataType::TEXT;
    Net::Handler handler;
    int style = 0;
    double timeOut = 0;
    rt::Handler<void(int percent)> progress;
    std::optional<std::vector<std::string>> domains = {}; // its own, with MARK_DOMAIN
    bool isCleaned = false;                               // waits for its "user cancle"

    bool has(int bit) const { return style & bit; }
};

class NetLoader final : public rt::Counted
{
public:
    struct Route
    {
        std::vector<std::string> domains;
        std::string transferUrl;
    };
    static Route& route(); // of all loaders

    using Finished = std::function<void(const NetItem&, NetAnswer)>;
    explicit NetLoader(Finished finished) : finished_(std::move(finished)) {}

    bool isIdle() const { return !item_; }
    const NetItem* item() const { return item_ ? &*item_ : nullptr; }
    void load(NetItem item);
    void stop(std::string_view reason);

private:
    const std::vector<std::string>& domains() const { return item_->domains ? *item_->domains : route().domains; }
    rt::HttpRequest attempt() const;
    bool goOn(); // to the next address, if there is one
    void send();
    void stopTimer();

    void onProgress(double loaded, double total);
    void onReply(const rt::HttpReply& reply);
    void onPicture(const rt::Ref<rt::Bitmap>& picture);
    void onTimeOut();
    void finish(NetAnswer answer);
    void fail(std::string_view reason) { finish({.text = std::string(reason)}); }

    const Finished finished_;
    std::optional<NetItem> item_;
    std::size_t domainIndex_ = 0;
    bool isRelayed_ = false;
    rt::Ref<rt::HttpCall> call_;
    std::uint32_t timer_ = 0, decoding_ = 0;
};

} // namespace game
