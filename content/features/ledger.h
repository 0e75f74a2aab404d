// How the logs of guilds and of wars look. The client fills in the rows.
#pragma once

#include "content/make/Feature.h"
#include "runtime/value/Text.h"

namespace content {

inline File ledgerPage(std::string_view body)
{
    constexpr std::string_view style = R"(<style>
.ledger { border: 3px double #B5302A; background-color: #F8EFDA }
.ledger th { padding: 7px; border-bottom: 1px solid #B5302A; background-color: #E2CFA8; color: #7E1D1B; text-align: center }
.ledger td { border-bottom: 1px solid #DDB29A; vertical-align: top }
.ledger td.time { width: 46px; border-right: 1px solid #DDB29A }
.quoted, .where { color: #7E1D1B }
</style>
)";
    const std::string page = rt::textOf(style, body);
    return {.bytes = {page.begin(), page.end()}};
}

} // namespace content
