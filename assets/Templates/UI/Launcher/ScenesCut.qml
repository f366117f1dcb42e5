import Kit

// Between two scenes.
View {
    Backdrop {}
}
