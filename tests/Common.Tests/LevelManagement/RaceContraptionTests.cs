using System.Numerics;
using Engine.Transforms;
using Pexa.Common.Character;
using Pexa.Common.Enums;
using Pexa.Common.Input;
using Pexa.Common.LocoStateMachine;

namespace Pexa.Tests;

/// <summary>Tests what the machines of the races and of the training do, on the maps themselves.</summary>
public sealed class RaceContraptionTests
{
    [Theory]
    [InlineData("first-steps", 3.3f, 5.8f, 104.6f, 1.2f, 2.2f, "lifted")] // on a slice of toast
    [InlineData("first-steps", 8.5f, 5.6f, 104.6f, 1.2f, 9, "unharmed")] // beside it
    [InlineData("candy-volcano", -14, 1.7f, -20, 6.5f, 7.5f, "dead")] // on a mark
    [InlineData("candy-volcano", -18.2f, 2.4f, -14, 6.5f, 9, "unharmed")] // between two
    [InlineData("last-train", 16, 0, 43.5f, 4.8f, 6, "dead")] // on the far crossing,
    [InlineData("last-train", 16, 0, -12, 6.5f, 7.6f, "dead")] // on the near one,
    [InlineData("last-train", 20, 0, -12, 6.5f, 9, "unharmed")] // behind its boom
    public void Who_stands_there_is_left_in_peace_until_their_time_comes(
        string map,
        float x,
        float y,
        float z,
        float safeUntil,
        float then,
        string fate
    )
    {
        using var arena = new Arena(level: map);
        var hero = Add(arena, new Vector3(x, y, z), 0);

        Play(arena, safeUntil);
        Assert.Equal("unharmed", FateOf(arena, hero, y));
        Play(arena, then - safeUntil);
        Assert.Equal(fate, FateOf(arena, hero, y));
    }

    [Fact]
    public void The_gong_wakes_the_volcano_early_and_its_striker_earns_the_kill()
    {
        using var arena = new Arena(level: "candy-volcano");
        var striker = Add(arena, new Vector3(-17.6f, 18, -6.8f), 249);
        var victim = Add(arena, new Vector3(-14, 1.7f, -20), 0);

        Strike(arena, striker);
        Play(arena, 2.5f);

        Assert.Equal("dead", FateOf(arena, victim, 1.7f));
        Assert.Equal(striker.Entity, victim.Mark.Character);
    }

    [Fact]
    public void The_dummy_wobbles_twice_falls_over_and_gets_up()
    {
        using var arena = new Arena(level: "training");
        var hero = Add(arena, new Vector3(-8, -2.5f, 198.2f), 0);
        var seen = new List<string>();
        for (var blow = 0; blow < 3; blow++)
        {
            Strike(arena, hero);
            seen.AddRange(StirredDummies(arena));
            Play(arena, 1);
        }
        Play(arena, 2);

        Assert.Equal(["Wobbling", "Wobbling", "Down"], seen);
        Assert.Empty(StirredDummies(arena));
    }

    /// <summary>Returns the states of all dummies that have been struck. The target of the lift has a hit box too, and
    /// is locked until then.</summary>
    static List<string> StirredDummies(Arena arena)
    {
        var states = new List<string>();
        foreach (var row in arena.World.Query<LocoStateMachineComponent, HitBox>())
            if (
                !row.Has<CharacterTag>()
                && row.Get<LocoStateMachineComponent>().CurrentStateName is not ("Standing" or "Locked") and var state
            )
                states.Add(state);
        return states;
    }

    static string FateOf(Arena arena, Arena.Fighter hero, float ground) =>
        arena.World.Get<Health>(hero.Entity).IsDead ? "dead"
        : hero.Position.Y > ground + 8 ? "lifted"
        : "unharmed";

    static Arena.Fighter Add(Arena arena, Vector3 place, float yaw)
    {
        // Machines begin with the first hero, and put their hazards away.
        var hero = arena.Add(0, -100, yaw);
        Play(arena, 0.05f);
        arena.World.Get<LocalTransform>(hero.Entity).Position = place;
        return hero;
    }

    static void Strike(Arena arena, Arena.Fighter hero)
    {
        Play(arena, 0.2f);
        hero.Play(Buttons.Tap);
        arena.Tick();
        hero.Play(Buttons.Empty);
        Play(arena, 0.4f);
    }

    static void Play(Arena arena, float seconds)
    {
        for (var tick = 0; tick < seconds * 60; tick++)
            arena.Tick();
    }
}
