// Reads the description of an effect, with its files from ParticleResource, and reports a ParticleGroup or one error.
//
//     animationDatas     [{embed: true, data: ENTRY, property: {data: PLACE}}]
//                        PLACE              {position, rotation, scale, timeOffset, playSpeed}
//     particleEvents     [{occurTime, name}]
//     customParameters   url, isShowAll     the effect's folder, and whether it is never culled: from the loader
//                        sourceData         {atf, png, xml, model}: lists of files in the folder
//                        dynamicData        {playTime, playSpeed, scale, scaleX ..., rotationX ...}
//                        animationData      {number, particle0: {position, rotation, scale, timeOffset} ...}: copies
//                        inverseOrder       the last entry is drawn first
//                        UVData             "ENTRY_NODE", or a list of them: nodes that get the mark needSpecial
//
// An "xml" file is the table of an atlas, name to {x, y, width, height}, for the texture of the same base name. A
// material may name one of its regions as if it were a file.
#pragma once

#include "particle/entities/ParticleGroup.h"
#include "particle/parsers/ParticleAnimationParser.h"

namespace game::particle {

class ParticleGroupParser final : public Section
{
public:
    static const rt::Key ERROR; // raised when there is no description

    static bool supportsType(std::string_view extension);
    static bool supportsData(std::string_view text);
    static void listSources(const rt::Value& description); // for one that lists none: what its entries name

private:
    void read() override;
    void build() override;

    void LoadResource();
    void addTexture(const std::string& url, const std::string& file, const rt::Ref<rt::GpuTexture>& texture);
    void addModel(const std::string& file, const rt::Value& bytes);
    void readEntry(int index, const rt::Value& entry);
    void markNodes(int index, const rt::Value& data) const;
    void useAtlas(const rt::Value& data) const;
    double GetTotalTime() const;

    struct Atlas
    {
        rt::Value regions;
        double width = 0, height = 0;
    };
    std::map<std::string, Atlas> atlases_; // by base name; a texture without a table has no regions
    std::vector<rt::Ref<ParticleAnimationParser>> entries_;
    ParticleGroup::Facts facts_;
};

} // namespace game::particle
