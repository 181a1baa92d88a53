using System.Numerics;
using Engine.Content;
using Engine.Entities;
using Engine.Hosting;
using Engine.Netcode;
using Engine.Transforms;
using Pexa.Common.Character;
using Pexa.Common.Enums;
using Pexa.Common.Gameplay.Collectables;
using Pexa.Common.Input;
using Pexa.Common.Items;
using Pexa.Common.LocoStateMachine;
using Pexa.Common.Match;
using Pexa.Common.Score;
using Pexa.Common.Triggers;
using Pexa.Generated;
using Pexa.Local;

namespace Pexa.Tests;

/// <summary>One hero alone in the level that has every toy and hazard.</summary>
public sealed class ToyBoxTests : IDisposable
{
    /// <summary>Its death card.</summary>
    const int Pudding = 3;

    static readonly MatchContent Content = new(ContentFolder.Find());

    readonly LocalMatch match = new(Content, "toybox", 7);
    readonly GameHost host = new() { Strict = true };
    readonly World world;
    readonly Entity hero;

    public ToyBoxTests()
    {
        Log.Quiet = true;
        world = match.World;
        world.OnError = (system, error) =>
            throw new InvalidOperationException($"{system.GetType().Name}: {error}", error);
        host.Add(world);
        for (var i = 0; i < 200 && hero.IsNull; i++)
        {
            host.RunFrame(1 / 60f);
            hero = world.Query<CharacterTag>().First;
        }
        Play(5);
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void A_toy_is_taken_used_dropped_and_taken_again()
    {
        Content.Enums.TryGetValue(typeof(ItemType), "CorkGun", out var gun);
        world.Singleton<ItemCommonDataTable>().TryGetItemConsumablesData(gun, out var use);
        var stand = world.Query<ItemDispenser>().First;
        world.Set(
            stand,
            new ItemDispenserState
            {
                CurrentItem = gun,
                SpawnTick = new NetworkTick(1),
                SkinId = -1,
            }
        );
        world.Set(stand, ItemConsumableData.Fresh(use, 60));

        Play(3);
        Assert.True(world.Has<ItemVisualRootHolderComponent>(world.Get<ItemDispenserViewData>(stand).Entity));

        GoTo(stand);
        Assert.True(world.Get<ItemDispenserViewData>(stand).Entity.IsNull);
        Assert.Equal((gun, 10), Hand);
        Assert.Equal(ItemType.None, world.Get<ItemDispenserState>(stand).CurrentItem);

        Play(30, Buttons.Tap); // a shot each 21 ticks, the first after 7
        Assert.Equal("Shoot", world.Get<LocoStateMachineComponent>(hero).CurrentStateName);
        Play(30);
        Assert.Equal((gun, 8), Hand);

        Play(10, Buttons.Drop);
        Assert.Equal((0, 0), Hand);
        var dropped = world.Query<TemporaryDispenserTag>().First;
        GoTo(dropped);
        Assert.Equal((0, 0), Hand); // it can't be taken back at once
        Play(80);
        Assert.Equal((gun, 8), Hand);
        Assert.False(world.Exists(dropped));
    }

    (int type, int charges) Hand =>
        (world.Get<ItemHandCharacter>(hero).Type.EnumValue, world.Get<ItemConsumableData>(hero).Charges);

    [Fact]
    public void Hazards_push_or_kill()
    {
        GoTo(Find<SpecialObject>(hazard => hazard.Type == SpecialObjectType.PushCollider), new Vector3(1.3f, 0, 0));
        Assert.Equal("Thrown", world.Get<LocoStateMachineComponent>(hero).CurrentStateName);
        Assert.False(world.Get<Health>(hero).IsDead);

        GoTo(Find<SpecialObject>(hazard => hazard is { Type: SpecialObjectType.RedObject, DeathInfoIndex: Pudding }));
        Assert.True(world.Get<Health>(hero).IsDead);
    }

    Entity Find<T>(Func<T, bool> fits)
        where T : IComponent
    {
        foreach (var row in world.Query<T>())
            if (fits(row.Get<T>()))
                return row.Entity;
        throw new InvalidOperationException($"The toy box has no such {typeof(T).Name}.");
    }

    void GoTo(Entity place, Vector3 beside = default)
    {
        world.Get<LocalTransform>(hero).Position =
            world.WorldTransform(place).Position * new Vector3(1, 0, 1) + beside + new Vector3(0, 0.15f, 0);
        Play(3);
    }

    void Play(int ticks, Buttons buttons = Buttons.Empty)
    {
        for (var i = 0; i < ticks; i++)
        {
            var next = world.Singleton<NetworkTime>().ServerTick.Add(1);
            world
                .Buffer<Input>(hero)
                .Add(
                    new Input
                    {
                        Tick = next,
                        Buttons = (int)buttons,
                        TauntSlot = -1,
                        EmojiSlot = -1,
                    }
                );
            host.RunFrame(1 / 60f);
        }
    }
}
