#pragma once

#include <boost/describe/enum.hpp>

// The protocol in which another machine has a replay checked.
namespace VORN {

// The first part of the path: "/GameCheck_Request/?ReplayFile=...", "/GameCheck_Remind/?Ticket=1".
enum class EGameCheckTag { GameCheck_Request, GameCheck_Remind };
BOOST_DESCRIBE_ENUM(EGameCheckTag, GameCheck_Request, GameCheck_Remind)

// The one field of a query.
enum class EGameCheckField { Replay, Ticket };

// An answer is one of these numbers and a point.
enum class EGameCheckResponse {
    ServerMaintenance = 1,
    ServerBusy = 2,
    IncorrectRequestMethod = 101,
    IncorrectTagName = 102,
    IncorrectNumberOfFields = 103,
    IncorrectFieldName = 104,
    IncorrectFieldType = 105,  // a ticket that is no number, or a replay on a host that is not allowed
    TicketNumber = 201,        // the ticket follows the point
    TicketDontExist = 202,
    ResultsNotYetComputed = 210,
    ResultCorrect = 211,
    ResultIncorrect = 212,
    ResultResponded = 213,  // never sent
};
BOOST_DESCRIBE_ENUM(EGameCheckResponse, ServerMaintenance, ServerBusy, IncorrectRequestMethod,
                    IncorrectTagName, IncorrectNumberOfFields, IncorrectFieldName, IncorrectFieldType,
                    TicketNumber, TicketDontExist, ResultsNotYetComputed, ResultCorrect, ResultIncorrect,
                    ResultResponded)

}  // namespace VORN
