/*
 * Plays a real local match on the toy box level and checks what items and hazards do to the one
 * hero. The constructor builds the match and runs frames until the hero exists, and since xUnit
 * makes a new instance for each test, every test starts from a fresh match. Tests change the world
 * directly, by filling a stand or moving the hero, and then let time pass with Play, which feeds
 * one input per tick. Game content is loaded once and shared.
 */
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

/// <summary>Tests every toy and hazard, with one hero alone in a level that has them all.</summary>
public sealed class ToyBoxTests : IDisposable
{
    /// <summary>Index of the hazard's death card.</summary>
    const int Pudding = 3;

    static readonly MatchContent Content = new(ContentFolder.Find());

    readonly LocalMatch _match = new(Content, "toybox", 7);
    readonly GameHost _host = new() { Strict = true };
    readonly World _world;
    readonly Entity _hero;

    public ToyBoxTests()
    {
        Log.Quiet = true;
        _world = _match.World;
        // Turns an error inside a system into an exception that names the system. It is set before
        // the first frame, so errors during start-up are caught too.
        _world.OnError = (system, error) =>
            throw new InvalidOperationException($"{system.GetType().Name}: {error}", error);
        _host.Add(_world);
        // The hero appears only after some frames. The wait is capped at 200, so a match that
        // fails to spawn one can't hang the test.
        for (var i = 0; i < 200 && _hero.IsNull; i++)
        {
            _host.RunFrame(1 / 60f);
            _hero = _world.Query<CharacterTag>().First;
        }
        Play(5);
    }

    public void Dispose() => _host.Dispose();

    [Fact]
    public void A_toy_is_taken_used_dropped_and_taken_again()
    {
        Content.Enums.TryGetValue(typeof(ItemType), "CorkGun", out var gun);
        _world.Singleton<ItemCommonDataTable>().TryGetItemConsumablesData(gun, out var use);
        var stand = _world.Query<ItemDispenser>().First;
        // Fills the stand by hand instead of waiting for it to spawn something, so the test knows
        // which item it holds.
        _world.Set(
            stand,
            new ItemDispenserState
            {
                CurrentItem = gun,
                SpawnTick = new NetworkTick(1),
                SkinId = -1,
            }
        );
        _world.Set(stand, ItemConsumableData.Fresh(use, 60));

        Play(3);
        Assert.True(_world.Has<ItemVisualRootHolderComponent>(_world.Get<ItemDispenserViewData>(stand).Entity));

        GoTo(stand);
        Assert.True(_world.Get<ItemDispenserViewData>(stand).Entity.IsNull);
        Assert.Equal((gun, 10), Hand);
        Assert.Equal(ItemType.None, _world.Get<ItemDispenserState>(stand).CurrentItem);

        // The button is held for 39 ticks, so shots fall at about ticks 7 and 37 and take the
        // charges from 10 to 8. The 30 ticks without it show that no third shot follows.
        Play(39, Buttons.Tap); // a shot each 30 ticks, the first after 7
        Assert.Equal("Shoot", _world.Get<LocoStateMachineComponent>(_hero).CurrentStateName);
        Play(30);
        Assert.Equal((gun, 8), Hand);

        Play(10, Buttons.Drop);
        Assert.Equal((0, 0), Hand);
        var dropped = _world.Query<TemporaryDispenserTag>().First;
        GoTo(dropped);
        Assert.Equal((0, 0), Hand); // it can't be taken back at once
        Play(80);
        // The charges travel with the dropped toy: it comes back with 8, not a fresh 10, and its
        // temporary dispenser is gone.
        Assert.Equal((gun, 8), Hand);
        Assert.False(_world.Exists(dropped));
    }

    (int type, int charges) Hand =>
        (_world.Get<ItemHandCharacter>(_hero).Type.EnumValue, _world.Get<ItemConsumableData>(_hero).Charges);

    [Fact]
    public void Hazards_push_or_kill()
    {
        GoTo(Find<SpecialObject>(hazard => hazard.Type == SpecialObjectType.PushCollider), new Vector3(1.3f, 0, 0));
        Assert.Equal("Thrown", _world.Get<LocoStateMachineComponent>(_hero).CurrentStateName);
        Assert.False(_world.Get<Health>(_hero).IsDead);

        // Several hazards may share the type, so the death card index singles out the pudding.
        var pudding = Find<SpecialObject>(hazard =>
            hazard is { Type: SpecialObjectType.RedObject, DeathInfoIndex: Pudding }
        );
        // Its crust can be brushed.
        GoTo(pudding, new Vector3(0, 0, -1.35f));
        Assert.False(_world.Get<Health>(_hero).IsDead);
        GoTo(pudding);
        Assert.True(_world.Get<Health>(_hero).IsDead);
    }

    Entity Find<T>(Func<T, bool> fits)
        where T : IComponent
    {
        foreach (var row in _world.Query<T>())
            if (fits(row.Get<T>()))
                return row.Entity;
        // Throws instead of returning a null entity, so a level that lacks the hazard fails with a
        // clear message.
        throw new InvalidOperationException($"The toy box has no such {typeof(T).Name}.");
    }

    void GoTo(Entity place, Vector3 beside = default)
    {
        // Drops the height of the place and puts the hero 0.15 above the ground, whatever the
        // place's own height. A world position is written into a local one, which only fits while
        // the hero has no moved parent.
        _world.Get<LocalTransform>(_hero).Position =
            _world.WorldTransform(place).Position * new Vector3(1, 0, 1) + beside + new Vector3(0, 0.15f, 0);
        Play(3);
    }

    void Play(int ticks, Buttons buttons = Buttons.Empty)
    {
        for (var i = 0; i < ticks; i++)
        {
            // The input is stamped for the tick the coming frame will run, so it must be added
            // before RunFrame. This counts on one frame of 1/60 s advancing the server by one
            // tick.
            var next = _world.Singleton<NetworkTime>().ServerTick.Add(1);
            _world
                .Buffer<Input>(_hero)
                .Add(
                    new Input
                    {
                        Tick = next,
                        Buttons = (int)buttons,
                        TauntSlot = -1,
                        EmojiSlot = -1,
                    }
                );
            _host.RunFrame(1 / 60f);
        }
    }
}
