/*
 * Plays one hero through the training level with scripted stick and button input, and passes if
 * every leg reaches its goal. Run lists the legs in course order; Go plays ticks until a leg's
 * condition holds, while Jump and Hop build on it. Legs share the hero, the tick count and the
 * last state printed, so each starts exactly where the one before ended and a changed leg can
 * upset those after it.
 */
using System.Numerics;
using Pexa.Common.Input;

namespace Common.Tests;

/// <summary>The whole training course, played by a script.</summary>
public class TrainingCourse
{
    static readonly Vector2 Ahead = Vector2.UnitY;

    [Fact]
    public void Probe() => Run();

    static (int ticks, Vector3 end) Run()
    {
        using var arena = new Arena(level: "training");
        var hero = arena.Add(0, -4, 0);
        var ticks = 0;
        var state = "";

        // Tests the condition before playing, so a leg whose goal is already met costs no tick.
        // The input is played before the arena ticks, so that tick acts on it. A leg that gets
        // nowhere throws after 401 ticks, which is what fails the test.
        void Go(string what, Func<bool> until, Vector2 stick, Buttons buttons = Buttons.Empty)
        {
            for (var i = 0; !until(); i++)
            {
                if (i > 400) { Console.WriteLine($"   STUCK {what} {hero.Position} {hero.State}"); throw new Exception(what); }
                hero.Play(buttons, stick);
                arena.Tick();
                ticks++;
                if (hero.State != state) Console.WriteLine($"   {ticks} {what}: {state = hero.State} {hero.Position}");
            }
        }
        void Jump(string what, float z, Func<bool> until, Vector2? stick = null)
        {
            // Running up without buttons also lets go of Jump, so the next leg is a fresh press.
            Go(what, () => hero.Position.Z > z, Ahead);
            Go(what, until, stick ?? Ahead, Buttons.Jump);
        }
        bool Down() => hero.State is "Land" or "Run" or "LandHard" or "Idle";
        void Hop(string what, float z)
        {
            // Waits to leave the ground first; otherwise Down would still be true from the run-up
            // and the hop would end at once.
            Jump(what, z, () => !Down());
            Go(what, Down, Ahead, Buttons.Jump);
        }

        Hop("hurdle", 9.5f);
        Hop("hurdle", 16.7f);
        Hop("gap", 25.3f);
        Go("slide", () => hero.Position.Z > 35.5f, Ahead);
        Go("slide", () => hero.Position.Z > 41, Ahead, Buttons.Slide);
        Go("wall", () => hero.Position.X > 1, new Vector2(0.5f, 1));
        Go("wall", () => hero.Position.Z > 46f, Ahead);
        Go("wall", () => hero.State == "WallRun", Vector2.Normalize(new(0.6f, 1)), Buttons.Jump);
        Go("wall", () => hero.State != "WallRun", Vector2.Normalize(new(0.6f, 1)));
        Go("wall", Down, Ahead);
        Go("wall jump", () => hero.Position.Z > 66.5f, Ahead);
        Go("wall jump", () => hero.State == "WallRun", Vector2.Normalize(new(0.6f, 1)), Buttons.Jump);
        Go("wall jump", () => hero.Position.Z > 73, Vector2.Normalize(new(0.6f, 1)));
        Go("wall jump", () => hero.State != "WallRun", Ahead, Buttons.Jump);
        Go("wall jump", Down, new(-0.5f, 1));
        Go("ledge", () => hero.Position.X < -7.8, new(-1, 0));
        Go("ledge", () => hero.Position.Z > 92.5f, Ahead);
        Go("ledge", () => hero.State == "Hang", Ahead, Buttons.Jump);
        Go("ledge", () => hero.State == "Run", Ahead);
        Go("lift", () => hero.Position.Z > 105.5, Ahead);
        // The stick stays centred, so the hero waits while its height rises past 9.6.
        Go("lift", () => hero.Position.Y > 9.6, default);
        Go("disc", () => hero.Position.Z > 120, Ahead);
        Go("disc", () => hero.Position.Z > 135, new(0.0f, 1));
        Console.WriteLine(hero.Position);
        Go("rope", () => hero.State == "Rope", Ahead, Buttons.Jump);
        Go("rope", () => hero.State != "Rope", Ahead);
        Go("rope", Down, Ahead);
        Go("down", () => hero.Position.Y < 5, Ahead);
        Go("down", Down, Ahead);
        Go("end", () => hero.Position.Z > 197, Ahead);
        return (ticks, hero.Position);
    }
}
