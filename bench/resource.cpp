// Resources as the game reads them from a pack, beside the bare work on the same bytes.
#include "bench/Measure.h"
#include "runtime/io/File.h"
#include "runtime/value/Amf3.h"
#include "utils/configure/Configures.h"
#include "utils/resource/ResourceKey.h"
#include "utils/resource/Resources.h"

#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <unistd.h>

namespace {

namespace fs = std::filesystem;

struct Packed
{
    std::string path;
    std::size_t offset, size;
};

// A program folder with one pack of 500 compressed lists, a few kilobytes each.
class Folder
{
public:
    static const Folder& instance()
    {
        static const Folder one;
        return one;
    }

    std::vector<Packed> resources;
    int pack = -1;

private:
    Folder()
    {
        const rt::Value master = rt::record(), local = rt::record();
        rt::Bytes all;
        for (int i = 0; i < 500; ++i) {
            const auto path = "ani/data/" + std::to_string(i), key = game::resourceKey(game::publicDirectory, path);
            const auto bytes = rt::deflate(contentOf(i));
            const game::MasterEntry entry{1, 0, 0, game::masterForce | game::resourceCompressed};
            master.set(key, game::toValue(entry));
            local.set(key, game::toValue(game::LocalEntry{1, 1, game::resourceCompressed, std::int64_t(all.size()),
                                                          std::int64_t(bytes.size())}));
            resources.push_back({path, all.size(), bytes.size()});
            all.insert(all.end(), bytes.begin(), bytes.end());
        }
        const rt::Value packs = rt::array({rt::record({{"size", all.size()}})});
        const rt::Value about = rt::record({{"cfgType", 0}, {"toLocal", 1}});
        write("res/pack0", all);
        write("res/resList.obj", rt::amf3::encode(rt::record({{"resources", local}, {"packages", packs}})));
        write("cfgs/simplified/allSrv/resList", rt::amf3::encode(rt::record({{"ver", 1}, {"resources", master}})));
        write("cfgs/simplified/allSrv/allcfginfo", rt::amf3::encode(rt::record({{"ver", 1}, {"resList", about}})));

        rt::File::setRoots(folder_ / "app", folder_ / "data");
        game::Configures::doLoginPrepareConfig();
        game::Resources::init();
        pack = open((folder_ / "app/res/pack0").c_str(), O_RDONLY);
    }
    ~Folder() { fs::remove_all(folder_); }

    static rt::Bytes contentOf(int seed)
    {
        const rt::Value keys = rt::array();
        for (int i = 0; i < 60; ++i)
            keys.push(rt::array({i, i * seed % 97 * 0.5, i * seed % 89, 1, 1, 0, seed % 7 * 0.1}));
        return rt::amf3::encode(rt::record({{"name", "layer"}, {"keys", keys}}));
    }

    void write(const std::string& path, const rt::Bytes& bytes) const
    {
        const auto file = folder_ / "app" / path;
        fs::create_directories(file.parent_path());
        std::ofstream(file, std::ios::binary) << rt::textIn(bytes);
    }

    const fs::path folder_ = fs::temp_directory_path() / ("vermilion-bench-" + std::to_string(getpid()));
};

const Packed& next()
{
    static std::size_t place = 0;
    const auto& all = Folder::instance().resources;
    return all[place++ % all.size()];
}

const Measure fromPack(
    "resource from a pack", "pread and inflate", 1 / 1.2,
    [] {
        static const rt::Key name("Bench");
        benchmark::DoNotOptimize(game::Resources::readData(name, next().path, game::DataType::binary));
    },
    [] {
        const Packed& resource = next();
        rt::Bytes bytes(resource.size);
        if (pread(Folder::instance().pack, bytes.data(), bytes.size(), off_t(resource.offset)) < 0) std::abort();
        benchmark::DoNotOptimize(rt::inflate(bytes));
    });

} // namespace
