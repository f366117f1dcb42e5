// The resources of this folder are compiled into this library.
