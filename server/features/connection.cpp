// Messages about the connection itself: versions, keep-alive and single files.

#include "Classes/netpkt/session_records.h"
#include "Classes/rules/client_identity.h"
#include "framework/checksum.h"
#include "framework/path.h"
#include "framework/whole_file.h"
#include "server/feature.h"

using namespace Hollowmere;

namespace peers {

namespace {

constexpr size_t kPiece = 30000; // bytes of a file in one packet

class Connection : public Feature {
public:
    explicit Connection(World& theWorld) : Feature(theWorld) {
        answerAnybody(Request::DownloadFile, &Connection::sendFile);
        answerAnybody(Request::VerifyVersion, &Connection::greet);
        answerAnybody(Request::Ping, &Connection::ping);
    }

private:
    // Answers with the number from the request and the server's protocol version. No versions are
    // compared here, so an outdated client gets the same reply as a current one.
    void greet(GameSession& session, NetPacket_IntIntString& request) {
        session.Send(PacketId::VerifyVersion,
                     NetPacket_IntInt(request.first, ClientIdentity::kProtocolVersion));
    }

    // The request packet itself goes back as the answer, so whatever else it holds returns
    // unchanged and only the value is replaced by the world's clock.
    void ping(GameSession& session, NetPacket_Ping& request) {
        request.value = uint64_t(world.now());
        session.Send(PacketId::Ping, request);
    }

    /** The request names the file by its path; the checksum identifies the client's copy. */
    void sendFile(GameSession& session, NetPacket_IntIntString& request) {
        NetPacket_DownloadFile piece;
        piece.requestId = uint32_t(request.first);
        std::string content;
        // Without a folder of pushed files, or with a path that leaves it, the content stays empty
        // and the client is told the same as for an empty file.
        if (!world.pushedFiles.empty() && PYX::StaysUnderFolder(request.text.view()))
            content = world.aside(
                [&] { return PYX::WholeFile(world.pushedFiles + "/" + request.text.c_str()); });
        const uint32_t checksum = CRC32_Generate(0, content.data(), uint32_t(content.size()));
        if (content.empty() || checksum == uint32_t(request.second)) {
            // -1 says that there is nothing to send, -2 that the client's copy has the same
            // checksum. Empty content comes first, whatever checksum the request had.
            piece.totalSize = content.empty() ? -1 : -2;
            session.Send(PacketId::DownloadFile, piece);
            return;
        }
        piece.totalSize = int32_t(content.size());
        // 70000 bytes go out in three packets with the offsets 0, 30000 and 60000; substr shortens
        // the last to 10000. The ID and the total size are the same in all three.
        for (size_t start = 0; start < content.size(); start += kPiece) {
            piece.offset = uint32_t(start);
            piece.data = XString(std::string_view(content).substr(start, kPiece));
            session.Send(PacketId::DownloadFile, piece);
        }
    }
};

} // namespace

std::unique_ptr<Feature> make_connection(World& world) {
    return std::make_unique<Connection>(world);
}

} // namespace peers
