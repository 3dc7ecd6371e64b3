// A library needs a source, also one that holds only layouts.
