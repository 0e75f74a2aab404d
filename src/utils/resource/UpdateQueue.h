// The requests of modules for newer resources. The first that is not paused runs: its downloads are shared out to ten
// loaders, and what has come is stored at once.
#pragma once

#include "utils/resource/Resources.h"
#include "utils/resource/UpdateResLoader.h"

#include <list>

namespace game {

class UpdateQueue final : public rt::Counted
{
public:
    static UpdateQueue& instance() { return rt::singleton<UpdateQueue>(); }

    std::uint32_t add(const rt::Key& moduleName, const Resources::UpdateHandler& comHandler,
                      const Resources::UpdateProgress& proHandler, const std::string& key, bool autoStart);
    void pause(std::uint32_t id, bool pause);
    void cancel(std::uint32_t id);
    const UpdateItem* find(std::uint32_t id) const;

private:
    struct Request : UpdateItem
    {
        std::vector<std::string> resList; // paths, and once it runs also archives
        std::vector<std::string> failed;
        int index = 0;                // downloads that were started
        std::int64_t bytesLoaded = 0; // by those that have ended well
        Resources::UpdateHandler comHandler;
        Resources::UpdateProgress proHandler;
        std::string key;
    };

    void startNext();
    void fill(); // gives work to idle loaders
    UpdateResLoader* idleLoader();
    void start(UpdateResLoader& loader, const std::string& entry);

    void onLoaded(const std::string& path, int code, const rt::Bytes& data, std::int64_t size);
    void count(const std::string& path, bool isStored, std::int64_t size);
    void report(const std::string& path);
    void end(int code, std::int64_t bytesToRemember);

    std::list<Request> requests_; // the running one in front
    bool isRunning_ = false;
    std::vector<rt::Ref<UpdateResLoader>> loaders_;
    std::uint32_t lastId_ = 0;
};

} // namespace game
