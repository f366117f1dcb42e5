#pragma once

// An operator hands the tablet over. Work on the devices goes on, and the next operator finds nothing else of
// the last one.

void askToLogOut();
void askToQuit();    // the application
void closeWindow();  // by its own button: asks, too, when there is an operator

// For the server link, which also logs an operator out by itself.
void clearAwayOperator();
void receiveOperator();  // at each login
