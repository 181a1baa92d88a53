using System.Numerics;
using Engine.Content;
using Engine.Entities;
using Engine.Hosting;
using Engine.Maths;
using Engine.Netcode;
using Engine.Physics;
using Engine.Scenes;
using Engine.Transforms;
using Pexa.Common;
using Pexa.Common.Bot;
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.Input;
using Pexa.Common.Items;
using Pexa.Common.LevelManagement;
using Pexa.Common.LocoStateMachine;
using Pexa.Common.Match;
using Pexa.Common.Player;
using Pexa.Generated;

namespace Pexa.Tests;

/// <summary>Heroes with all of the game's content on a table, played tick by tick without a screen.</summary>
sealed class Arena : IDisposable
{
    static readonly MatchContent Content = new(ContentFolder.Find());

    public readonly World World = new("LocalWorld");

    public Arena(float length = 30, string? level = null)
    {
        Log.Quiet = true;
        World.OnError = (system, error) =>
            throw new InvalidOperationException($"{system.GetType().Name}: {error}", error);
        Content.AddTo(World);
        World.AddSystems(World.FindSystems(WorldKind.Local, typeof(World).Assembly, typeof(MatchContent).Assembly));
        _ = new LocalTicks(World);
        lock (Content)
            Load(level); // one builder at a time: tests run side by side
        if (level != null)
            return;
        var table = Collider.Box(new BoxGeometry(new Vector3(0, -0.5f, 0), new Vector3(30, 1, length)));
        World.Add(World.Create(LocalTransform.Identity), new PhysicsCollider(table));
    }

    void Load(string? level)
    {
        while (!World.HasSingleton<SharedData>())
            Tick();
        if (level == null)
            return;
        var scene = World.LoadScene(World.Singleton<SceneLibrary>().Find(level));
        while (!World.IsSceneLoaded(scene))
            Tick();
        World.Create(new LevelMapLoaded());
    }

    public NetworkTick Now => World.Singleton<NetworkTime>().ServerTick;

    public Fighter Add(float x, float z, float yaw)
    {
        var hero = World.Instantiate(World.Template("character"));
        World.Set(hero, new LocalTransform(new Vector3(x, 0.02f, z), Rotations.AboutUp(yaw)));
        World.SetEnabled<AIControlledTag>(hero, false);
        World.Set(hero, new PlayerLink { PlayerEntity = World.Create() });
        return new Fighter(this, hero);
    }

    /// <summary>Hits a hero in the next tick, nearly straight up.</summary>
    public void Hit(Fighter hero, string reaction, string attack)
    {
        var names = World.Singleton<EnumNames>().Blob;
        Assert.True(names.TryGetValue(typeof(HitReactionType), reaction, out var reactionType));
        Assert.True(names.TryGetValue(typeof(AttackType), attack, out var attackType));
        World.Set(
            hero.Entity,
            new HitReactionComponent
            {
                HitReactionBeginTick = Now.Add(1),
                HitReactionType = new(reactionType),
                HitReactionFromAttackType = new(attackType),
                HitDirection = new Vector3(0, 0, 0.01f),
            }
        );
    }

    /// <summary>Adds objects as a level would write them, in its "parts".</summary>
    public void Build(string parts)
    {
        var file = Path.GetTempFileName();
        File.WriteAllText(file, $$"""{ "parts": [ {{parts}} ] }""");
        lock (Content)
            Content.Scenes.Fill(World, World.Create(), file);
        File.Delete(file);
        if (!World.HasSingleton<LevelMapLoaded>())
            World.Create(new LevelMapLoaded());
    }

    public void Tick()
    {
        World.Time = new WorldTime(World.Time.Elapsed + 1 / 60.0, 1 / 60f);
        World.Update();
    }

    public void Dispose() => World.Dispose();

    public readonly struct Fighter(Arena arena, Entity entity)
    {
        public Entity Entity => entity;
        public Vector3 Position => arena.World.Get<LocalTransform>(entity).Position;
        public string State => arena.World.Get<LocoStateMachineComponent>(entity).CurrentStateName;
        public HitmarkHolder Mark => arena.World.Get<HitmarkHolder>(entity);

        /// <summary>True if the hero was hit in this tick.</summary>
        public bool WasHit => Mark.HitTick == arena.Now;
        public string Reaction => Name<HitReactionType>(Hit.HitReactionType.EnumValue);
        public string Blow => $"{State} by {Name<AttackType>(Hit.HitReactionFromAttackType.EnumValue)}";

        public void Hold(string item)
        {
            Assert.True(arena.World.Singleton<EnumNames>().Blob.TryGetValue(typeof(ItemType), item, out var type));
            arena.World.Set(
                entity,
                new ItemHandCharacter
                {
                    Type = type,
                    Status = ItemStatus.Active,
                    EquipTick = arena.Now,
                    SkinId = type * 10,
                }
            );
            arena.World.Set(entity, new ItemConsumableData { Charges = 9 });
        }

        HitReactionComponent Hit => arena.World.Get<HitReactionComponent>(entity);

        string Name<T>(int value) => arena.World.Singleton<EnumNames>().GetName<T>(value).Text;

        /// <summary>Sets what the player does in the next tick.</summary>
        public void Play(Buttons buttons, Vector2 stick = default) =>
            arena
                .World.Buffer<Input>(entity)
                .Put(
                    new Input
                    {
                        Tick = arena.Now.Add(1),
                        Buttons = (int)buttons,
                        Direction = stick,
                        CameraPosition = Position + new Vector3(0, 3, -4),
                        TauntSlot = -1,
                        EmojiSlot = -1,
                    }
                );
    }
}
