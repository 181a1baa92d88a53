namespace Pexa.Common.Input;

[Flags]
public enum Buttons
{
    Empty = 0,
    Tap = 1 << 1,
    Jump = 1 << 2,
    Slide = 1 << 3,
    Sprint = 1 << 4,
    Drop = 1 << 5,
    Debug0 = 1 << 28,
    Debug1 = 1 << 29,
    Debug2 = 1 << 30,
    Debug3 = 1 << 31,
}
