#pragma once

#include <QString>

// The status code of a reply. Its lowest bits are the number of a message.
struct Error {
    enum Code : quint16 {
        MessageNumber = 0x7F,
        ShowDialog = 1 << 7,
        SendAgain = 1 << 8,
        LogIn = 1 << 9,
        Quit = 1 << 10,
        AnsweredHere = 1 << 15,  // by the tablet itself
    };
    // Whole status codes with which the clinic server refuses a request.
    enum Refusal : quint16 {
        UnknownPhone = ShowDialog | 21,
        NoRegistration = ShowDialog | 22,
        CodeExpired = ShowDialog | 23,
        UnfitPassword = ShowDialog | 24,
        PhoneTaken = ShowDialog | 25,
        NotYourPatient = 26,
    };
    enum TCP_CODE_STATE { NOME, NORMAL, REPEAT_SEND, RELOGIN, QUIT_APP };

    static QString GetErrorContent(int code);
    static QString GetTcpErrorCodeString(TCP_CODE_STATE state, quint16 errorCode);
};
