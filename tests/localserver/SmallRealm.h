// A realm in the test's own process, over the tables that the test gives: for rules of the server that need no socket.
#pragma once

#include "localserver/Player.h"
#include "runtime/value/Amf3.h"
#include "tests/runtime/io/Folders.h"

struct SmallRealm
{
    // The server's clock only goes forward, so it begins at a time that is yet to come.
    SmallRealm(const Folders& folders, const rt::Value& tables, std::int64_t begun)
        : content(written(folders, tables)),
          realm({1}, rt::File::beside("realm.json"), setNow(begun), content)
    {}

    const server::Clock& setNow(std::int64_t seconds)
    {
        clock.advance(seconds - clock.seconds());
        return clock;
    }

    server::Clock clock;
    server::Content content;
    server::Realm realm;

private:
    static rt::File written(const Folders& folders, const rt::Value& tables)
    {
        for (const auto& [name, table] : tables.entries())
            folders.put("app/web/1/cfgs/" + name.text(), rt::textIn(rt::amf3::encode(table)));
        return rt::File::application();
    }
};
