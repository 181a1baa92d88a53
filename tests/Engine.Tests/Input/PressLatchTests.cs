using Engine.Input;

namespace Engine.Tests;

public class PressLatchTests
{
    /// <summary>Each frame is written as the number of presses before it, with an "h" if the key is still held then.
    /// The result has an X for each frame that sees the key pressed.</summary>
    [Theory]
    [InlineData("1 0 0", "X..")]
    [InlineData("1h 0h 0", "XX.")]
    [InlineData("2 0 0 0", "X.X.")]
    [InlineData("1h 1h 0h 0h", "X.XX")]
    public void Every_press_is_seen_by_a_frame(string frames, string seen)
    {
        var latch = new PressLatch();
        var states = frames
            .Split(' ')
            .Select(frame =>
            {
                for (var i = 0; i < frame[0] - '0'; i++)
                    latch.Press();
                return latch.Next(frame.EndsWith('h')) ? 'X' : '.';
            });
        Assert.Equal(seen, string.Concat(states));
    }
}
