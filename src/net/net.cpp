// The folder's first file comes with its subsystem.
