#pragma once

#include <deque>
#include <map>
#include <string>
#include <string_view>

class Database;
class Form;

struct WebReply {
    int status = 200;
    std::string body;
};

// What the server answers over the web. Most questions get a ticket, for which the client asks again.
class FrontDesk {
public:
    // `address` is where clients reach this server.
    FrontDesk(Database& database, std::string address);

    WebReply Get(std::string_view path) const;
    WebReply Post(std::string_view path, std::string_view body);

private:
    std::string Directory() const;
    std::string IssueTicket(std::string answer);
    WebReply CheckTickets(const Form& form) const;

    Database& mDatabase;
    const std::string mAddress;
    // By ticket. An answer may get lost on its way, so it stays until newer ones need its place.
    std::map<std::string, std::string, std::less<>> mAnswers;
    std::deque<std::string> mTickets;
};
