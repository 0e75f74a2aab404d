// Who speaks in the stories, and how; and the cities of which they speak.
#pragma once

namespace content::quest {

inline constexpr const char* su = "g1340";   // the adviser: calm, and always a step ahead
inline constexpr const char* fan = "g1342";  // the steward: tired, and counts everything
inline constexpr const char* lu = "g1000";   // a soldier of few words
inline constexpr const char* shen = "g1080"; // a strategist, dry as his ink stone
inline constexpr const char* ye = "g1122";   // a healer who scolds
inline constexpr const char* ge = "g1263";   // a hermit who sells pills
inline constexpr const char* pei = "g1373";  // a courtier who never says it plainly
inline constexpr const char* meng = "g1381"; // a brawler who always does
inline constexpr const char* zhou = "g1001"; // an eager recruit
inline constexpr const char* wang = "g1003"; // a ferryman
inline constexpr const char* feng = "g1014"; // a flute player
inline constexpr const char* hunter = "g1015";
inline constexpr const char* gu = "g1115"; // an officer who asks for nothing but what was promised

// The three lords
inline constexpr const char* han = "g1010";     // wants to be left in peace, and speaks to enemies as a host to guests
inline constexpr const char* gongsun = "g1011"; // has promised each soldier a field, and speaks in orders
inline constexpr const char* tian = "g1012";    // lends to both sides of every war, and names the price of everything

// The twelve of the heartland
inline constexpr const char *home = "cC4_5", *fancheng = "cC4_6", *dengxian = "cC3_5", *wuyin = "cC5_5";
inline constexpr const char *anzhong = "cC5_6", *shangyong = "cC2_5", *xiangyang = "cC3_6", *wancheng = "cC5_4";
inline constexpr const char *luyang = "cC5_3", *yexian = "cC6_4", *chenliu = "cC7_4", *xuchang = "cC7_5";

inline constexpr const char *runan = "cC6_7", *qiaojun = "cC7_7";

} // namespace content::quest
