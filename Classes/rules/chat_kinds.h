#pragma once

#include <cstdint>

namespace Hollowmere {

/** The chat channels, as numbered in messages. */
enum ChatType : int32_t { Chat_World = 0, Chat_Private = 1, Chat_Guild = 2, Chat_System = 3 };
constexpr int kChatTypes = 4;

} // namespace Hollowmere
