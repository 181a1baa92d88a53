/*
 * Checks that the random journeys of a Monkey reach a small button in windows of very different
 * shape. Each journey is played step by step, with one screen frame after each step, and the
 * button's own event counts the hits.
 */
using System.Numerics;
using Engine.UI;
using Engine.UI.Journeys;

namespace Engine.Tests;

public class MonkeyTests
{
    [Theory]
    [InlineData(320, 200)]
    [InlineData(3840, 2160)]
    [InlineData(600, 1300)]
    public void It_hits_what_it_aims_at_in_a_window_of_any_size(int width, int height)
    {
        using var screen = new Screen();
        screen.UI.Picture.Screen = new Vector2(width, height);
        var rect = screen.Add("Small", new Vector2(40, 20));
        rect.AnchoredPosition = new Vector2(-200, 90);
        rect.Object.Add<Box>();
        var hits = 0;
        rect.Object.Add<Button>().PointerWentDown.Subscribe(_ => hits++);
        screen.Frame();

        var journey = new Journey([], screen.Devices, screen.UI.Picture);
        // The fixed seed repeats the same random choices on each run, so the bounds on the hits
        // cannot fail by chance.
        var monkey = new Monkey(screen.UI, new Random(3));
        var time = 0f;
        for (var step = 0; step < 20; step++)
            foreach (var _ in monkey.Next().SelectMany(journey.Play))
            {
                journey.Advance(time += 1 / 60f);
                screen.Frame();
            }
        Assert.InRange(hits, 3, 20);
    }
}
