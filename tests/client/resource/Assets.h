// A program folder with a few resources in packs of 100 bytes, and their lists.
#pragma once

#include "basic/ApplicationConfigure.h"
#include "runtime/value/Amf3.h"
#include "tests/runtime/io/Folders.h"
#include "utils/configure/Configures.h"
#include "utils/resource/ResourceKey.h"
#include "utils/resource/Resources.h"

#include <sys/wait.h>

struct Asset
{
    std::string path; // below "res/public/" unless it names another directory
    std::string content;
    int flags = 0;
    int version = 1, revision = 1;

    std::string key() const { return game::resourceKey(path.starts_with("res/") ? "" : game::publicDirectory, path); }
    rt::Bytes stored() const
    {
        const auto bytes = rt::bytesOf(content);
        return flags & game::resourceCompressed ? rt::deflate(bytes) : rt::Bytes(bytes.begin(), bytes.end());
    }
};

struct Assets : Folders
{
    explicit Assets(const std::vector<Asset>& assets)
    {
        game::ApplicationConfigure::PLANT_FORM = "windows";
        const rt::Value local = rt::record(), packages = rt::array();
        std::string all;
        for (const Asset& asset : assets) {
            const auto bytes = asset.stored();
            game::LocalEntry entry{std::uint32_t(asset.version), asset.revision, asset.flags, 0,
                                   std::int64_t(bytes.size())};
            if (asset.flags & game::resourceSingle) {
                put("app/res/" + asset.key(), rt::textIn(bytes));
            } else {
                entry.offset = std::int64_t(all.size());
                all += rt::textIn(bytes);
            }
            local.set(asset.key(), game::toValue(entry));
        }
        for (std::size_t from = 0; from < all.size(); from += 100) {
            const auto part = all.substr(from, 100);
            put("app/" + game::packPath(std::size_t(packages.size())), part);
            packages.push(rt::record({{"size", part.size()}}));
        }
        putValue("app/res/resList.obj", rt::record({{"resources", local}, {"packages", packages}}));
        list("app", assets);
        configuration("app", "resDigests", rt::record());
    }

    void putValue(const std::string& path, const rt::Value& value) const
    {
        put(path, rt::textIn(rt::amf3::encode(value)));
    }

    // Configurations: the shipped ones stand in "app", newer ones in "data/storage".
    void configuration(const std::string& root, const char* name, const rt::Value& content)
    {
        index_.set(name, rt::record({{"cfgType", 0}, {"toLocal", 1}}));
        putValue(root + "/cfgs/simplified/allSrv/" + name, content);
        putValue("app/cfgs/simplified/allSrv/allcfginfo", index_);
    }
    void list(const std::string& root, const std::vector<Asset>& assets, int version = 1)
    {
        const rt::Value master = rt::record();
        for (const Asset& asset : assets) {
            game::MasterEntry entry{std::uint32_t(asset.version)};
            entry.flags = game::masterForce | asset.flags;
            entry.size = std::uint32_t(asset.stored().size());
            entry.revision = asset.revision;
            master.set(asset.key(), game::toValue(entry));
        }
        configuration(root, "resList", rt::record({{"ver", version}, {"resources", master}}));
    }

    static void start()
    {
        game::Configures::doLoginPrepareConfig();
        game::Resources::init();
    }

    // What the program did before it was started anew.
    static void earlierRun(const std::function<void()>& work)
    {
        const int run = fork();
        if (run == 0) {
            start();
            work();
            _exit(testing::Test::HasFailure());
        }
        int status = 1;
        waitpid(run, &status, 0);
        EXPECT_EQ(status, 0);
    }

private:
    rt::Value index_ = rt::record({{"ver", 1}});
};

inline std::string textAt(std::string_view path)
{
    return std::string(game::Resources::readData("Test", path, game::DataType::string).text());
}
