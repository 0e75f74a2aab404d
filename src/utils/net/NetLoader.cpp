/*
 * Tries the addresses of a request in turn until one replies, none is left or the time is up. load
 * stores the item and send starts an attempt; onReply then finishes, sends again after goOn, or
 * starts a decode that ends in onPicture. Success, failure and stop all leave through finish,
 * which empties the loader before it reports to the queue.
 */
#include "utils/net/NetLoader.h"

#include "runtime/app/App.h"
#include "runtime/media/Picture.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Random.h"

namespace game {

NetLoader::Route& NetLoader::route()
{
    static auto& one = *new Route;
    return one;
}

void NetLoader::load(NetItem item)
{
    item_ = std::move(item);
    domainIndex_ = 0;
    isRelayed_ = false;
    send();
}

void NetLoader::stop(std::string_view reason)
{
    if (isIdle()) return;
    call_->close();
    rt::cancelDecode(std::exchange(decoding_, 0));
    fail(reason);
}

rt::HttpRequest NetLoader::attempt() const
{
    // Starts from the stored address each time, so prefixes don't pile up from one attempt to the
    // next.
    rt::HttpRequest request = item_->request;
    if (item_->has(NetItemStyle::DOMAIN) && domainIndex_ < domains().size())
        request.address = domains()[domainIndex_] + request.address;
    if (!isRelayed_) return request;

    // The relay gets the real address as field "u" beside the request's own fields, which takes a
    // record.
    if (!request.form.isRecord()) request.form = rt::record();
    request.form.set("u", request.address);
    request.method = "POST";
    request.address = rt::textOf(route().transferUrl, rt::random());
    return request;
}

void NetLoader::send()
{
    timer_ = rt::App::instance().after(item_->timeOut, rt::handler(this, &NetLoader::onTimeOut));
    rt::Handler<void(double, double)> progress;
    if (item_->progress) progress = rt::handler(this, &NetLoader::onProgress);
    call_ = rt::http(attempt(), rt::handler(this, &NetLoader::onReply), progress);
}

bool NetLoader::goOn()
{
    if (item_->request.address.find(".php") == std::string::npos) return false;
    // With DOMAIN, two domains and a relay, the attempts are domain 0, domain 1, then the relay
    // for domain 0 and for domain 1.
    if (domainIndex_ + 1 < domains().size()) {
        ++domainIndex_;
        return true;
    }
    if (isRelayed_ || route().transferUrl.empty()) return false;
    isRelayed_ = true;
    domainIndex_ = 0;
    return true;
}

void NetLoader::stopTimer() { rt::App::instance().cancel(std::exchange(timer_, 0)); }

void NetLoader::onProgress(double loaded, double total)
{
    const auto progress = item_->progress; // it may cancel the request
    // 50 of 200 bytes gives 25; an unknown total gives 0.
    progress(total > 0 ? rt::toInt(loaded / total * 100) : 0);
}

void NetLoader::onReply(const rt::HttpReply& reply)
{
    const bool isPicture = item_->dataType == NetDataType::BITMAPDATA;
    // Only a picture that arrived with DIRECT keeps its timer during the decoding. After a failure
    // it must stop in any case, because send overwrites the timer's id.
    if (!reply.ok || !isPicture || !item_->has(NetItemStyle::DIRECT)) stopTimer();
    if (!reply.ok) return goOn() ? send() : fail(reply.error);
    if (isPicture)
        decoding_ = rt::decode(reply.bytes, rt::handler(this, &NetLoader::onPicture));
    else if (item_->dataType == NetDataType::TEXT)
        finish({.ok = true, .text = reply.text()});
    else
        finish({.ok = true, .bytes = reply.bytes});
}

void NetLoader::onPicture(const rt::Ref<rt::Bitmap>& picture)
{
    decoding_ = 0;
    picture ? finish({.ok = true, .picture = picture}) : fail("cannot be resolved");
}

void NetLoader::onTimeOut()
{
    // The timer has fired, so its id is dropped before stop reaches stopTimer.
    timer_ = 0;
    stop("time out");
}

// Free for the next request before anybody hears of this one.
void NetLoader::finish(NetAnswer answer)
{
    stopTimer();
    call_ = nullptr;
    // The report may put the next request into this loader at once, so the old item has to live on
    // as a local.
    const NetItem item = std::move(*item_);
    item_.reset();
    answer.id = item.id;
    finished_(item, std::move(answer));
}

} // namespace game
