import Platform

// A line through points that count from its middle, with y upwards; it ends at its edges.
Polyline {}
