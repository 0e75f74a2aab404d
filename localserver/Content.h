// What the content build made for the servers, in its output folder:
//
//     web/1/cfgs/NAME            configurations, one AMF3 value each
//     web/1/cfgs/traditional/    the same with traditional texts
//     web/1/res/KEY, NAME.zip    what clients download
//     web/1/package/NAME         newer clients
//     web/2/...                  what the next edition brings, in the same folders
//     web/update.json            the newest client {ver, updateName, updateTip, forced, ...}; there may be none.
//                                updateSign is the signature of its SHA-256: clients take nothing without it
//     plain/res/public/PATH      every asset as a file of its own
//     keys/public                by which clients check what they download
#pragma once

#include "basic/usrdtsystem/rules/Tables.h"
#include "runtime/io/File.h"

namespace server {

class Content
{
public:
    explicit Content(rt::File folder); // with its first edition in force
    Content(const Content&) = delete;

    void setEdition(int edition); // brings it into force; throws when it was never built

    rt::Value table(const rt::Key& name) const; // a configuration in force; undefined when there is none
    const game::rules::Tables& tables() const { return forRules_; } // the same, as the game's rules read them

    // With its texts in that language, or in simplified Chinese where the content lacks it.
    rt::Value tableFor(std::string_view language, std::string_view name) const;

    // What a client lacks that reports the versions it holds: {overrideCfgs, updateListCfgs}. It gets a list of changes
    // when it has the edition before, else the whole.
    rt::Value changesSince(const rt::Value& versions, std::string_view language) const;

    std::optional<rt::Bytes> download(std::string_view path) const; // "res/KEY"
    std::optional<rt::Bytes> asset(std::string_view path) const;    // by the name that the content gave it
    rt::Value update(std::string_view clientVersion) const;         // the record of a newer client, or an empty one
    std::string publicKey() const;
    std::string secretKey() const; // for packages that tests ask for; only whoever built the content can read it

private:
    rt::File find(std::string_view path, int edition) const; // in this edition, or the last one before that has it
    rt::Value tableIn(int edition, std::string_view name, std::string_view language = {}) const;

    rt::File folder_;
    int edition_ = 1;
    mutable std::map<std::string, rt::Value> tables_;        // by path
    mutable std::unordered_map<rt::Key, rt::Value> inForce_; // by name: the rules ask too often to go by the files
    game::rules::Tables forRules_{[this](const rt::Key& name) { return table(name); }};
};

} // namespace server
