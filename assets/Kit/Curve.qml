import Platform

// A line through points that count from its middle, with y upwards. What lies outside the item isn't drawn.
Polyline {}
