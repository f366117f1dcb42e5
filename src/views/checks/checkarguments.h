#pragma once

// From now on a device gets what the server stores anew for the check that it runs, whichever screen is open.
void relayCheckArguments();
