#pragma once

// An operator hands the tablet over. Work on the devices goes on, and the next one finds nothing else of him.

void askToLogOut();
void askToQuit();  // the application

// For the link, which also sends operators away by itself.
void clearAwayOperator();
void receiveOperator();  // at each login
