// A build from the store comes without most of its resources. Before anything is displayed, this fetches their pack and
// unpacks it into the storage folder, once for each version of the client.
#pragma once

#include "runtime/app/Device.h"
#include "utils/load/FUnZip.h"
#include "utils/load/RangeDownload.h"

namespace game {

class GoogleStore final : public rt::Counted
{
public:
    static constexpr auto NAME = "GoogleStore";
    static GoogleStore& instance() { return rt::singleton<GoogleStore>(); }

    void init(const rt::Handler<void(bool isInPlace)>& callbackFun); // called once; the start goes on either way

private:
    void requestPack();
    void onStatus(rt::Event& event);
    void onLoad(RangeDownload::State state);
    void processGooglePack();
    void onUnZip(FUnZip::State state);
    void tryAgain();
    void answer(bool isInPlace);

    rt::Handler<void(bool)> callback_;
    int failures_ = 0;
};

} // namespace game
