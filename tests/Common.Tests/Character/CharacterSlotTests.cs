using Engine.Entities;
using Engine.Transforms;
using Pexa.Common.Items;

namespace Pexa.Tests;

public sealed class CharacterSlotTests
{
    [Fact]
    public void Wind_streams_from_the_hands_of_the_one_who_falls_fast_until_it_lands()
    {
        using var arena = new Arena();
        arena.Add(5, 0, 0);
        var hero = arena.Add(0, 0, 0);
        arena.World.Get<LocalTransform>(hero.Entity).Position.Y = 15;
        var shown = new List<int>();
        for (var tick = 0; tick < 120; tick++)
        {
            arena.Tick();
            var ribbons = arena.World.Query<ItemRibbon, Parent>();
            foreach (var ribbon in ribbons)
                Assert.Equal(hero.Entity, ribbon.Get<Parent>().Value);
            if (shown.LastOrDefault(-1) != ribbons.Count)
                shown.Add(ribbons.Count);
        }
        Assert.Equal([0, 2, 0], shown);
    }
}
