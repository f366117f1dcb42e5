import QtQml

// Holds one object that code clones under the prototype's name; it isn't shown itself.
QtObject {
    default property Component prototype
}
