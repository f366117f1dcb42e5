#pragma once

// Asks the operator whether he wants to log out, and then leaves his screens for the login screen.
void askToLogOut();
