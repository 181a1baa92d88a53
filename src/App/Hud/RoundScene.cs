/*
 * Stages the heroes between rounds and at the end of the game, as long as the client's flow state
 * asks for it. Frame notices the switch, clears the old actors, lines up new ones and restarts
 * Age, the clock that the poses, the falls and the camera share. While it is on, each frame moves
 * every actor with Act and then sets the camera with Film. LineUp adds meshes and decals to the
 * shared picture, and Clear must take them out again.
 */
using System.Numerics;
using Engine.Animation;
using Engine.Entities;
using Engine.Maths;
using Engine.Rendering;
using Pexa.Client.Network;
using Pexa.Common.Character;
using Pexa.Common.Character.Skins;
using Pexa.Common.GameFlow;
using Pexa.Common.Match;
using Pexa.Common.Player;
using Pexa.Common.Spawn;
using Pexa.Common.Spawn.Components;
using Pexa.Local;

namespace Pexa.App.Hud;

/// <summary>Lines the heroes up in the scene between two rounds: those who go on cheer, the others drop out. After the last round the
/// winner stands on top.</summary>
sealed class RoundScene(RenderScene picture, Camera camera, MatchContent content, AnimationLibrary animations)
    : IDisposable
{
    const float FieldOfView = 42;

    sealed record Actor(
        Standing Player,
        BodyPose Pose,
        AnimationSet Clips,
        MeshInstance Seen,
        Decal Shadow,
        Vector3 Place,
        float Delay
    );

    readonly List<Actor> actors = [];
    readonly PlayedClip[] played = new PlayedClip[1];

    bool isLast;

    public bool IsOn { get; private set; }
    public float Age { get; private set; }
    public IEnumerable<(Standing player, Vector3 place)> Figures =>
        actors.Select(actor => (actor.Player, actor.Seen.Transform.Translation));

    public void Frame(World world, List<Standing> standings, float delta)
    {
        // The preset is needed because LineUp takes the places from it. Going straight from
        // InterRoundScreen to GameEnd leaves this true, so the heroes are not lined up anew.
        var isOn =
            world.TrySingleton(out ClientFlowState flow)
            && flow.State is State.InterRoundScreen or State.GameEnd
            && world.HasSingleton<RespawnSystemPreset>();
        if (isOn != IsOn)
        {
            IsOn = isOn;
            Age = 0;
            Clear();
            isLast = world.TrySingleton(out GameFlowData match) && match.LastStage;
            if (isOn)
                LineUp(world, standings);
        }
        if (!isOn)
            return;
        Age += delta;
        foreach (var actor in actors)
            Act(actor, delta);
        Film();
    }

    /// <summary>
    /// Winners come first, so they get the first places, and after the last round Film can take
    /// actors[0] for the winner. If places run out, those at the end of the order are left out. A
    /// player without a skin or body uses up no place, since the index is the number of actors so
    /// far.
    /// </summary>
    void LineUp(World world, List<Standing> standings)
    {
        var places = world.Singleton<RespawnSystemPreset>().SettingsRef.AllPoints;
        // Those who were out before this round watch from home.
        foreach (
            var player in standings
                .Where(player => player.HasWon || !player.IsOut)
                .OrderByDescending(player => player.HasWon)
        )
        {
            if (actors.Count == places.Length)
                break;
            if (!world.TryGet(player.Player, out Skin skin) || content.Skins.Body(skin) is not { } body)
                continue;
            var pose = new BodyPose(body.Skeleton);
            var place = places[actors.Count].Position;
            var shadow = new Decal { Position = place + new Vector3(0, 0.1f, 0), Size = new Vector3(1.1f, 0.6f, 1.1f) };
            picture.Decals.Add(shadow);
            actors.Add(
                new Actor(
                    player,
                    pose,
                    animations.For(body.Skeleton, HeroBody.Animator),
                    picture.Add(new MeshInstance(body.Mesh, content.Skins.MaterialOf(skin)) { Bones = pose.Skin }),
                    shadow,
                    place,
                    actors.Count * 0.13f
                )
            );
        }
    }

    void Act(Actor actor, float delta)
    {
        // Everyone drops in from above. Who is out leaves downwards, but at the very end all stay and wave to the winner.
        const float Sulks = 1.8f;
        var since = Age - actor.Delay;
        var isOut = !actor.Player.HasWon;
        var isOver = isOut && since >= Sulks;
        // The animation set must hold all four clips, as the result is used without a null check.
        var clip = actor.Clips.Find(
            Hash128.Of(
                !isOut ? "Victory"
                : !isOver ? "Defeat"
                : isLast ? "TauntWave"
                : "Dropout"
            )
        )!;
        var time = Math.Max(0, isOver ? since - Sulks : since);
        // The dropout plays once and holds its end, while the other clips start over. At 4.8
        // seconds it stands at 3.0, because it began at 1.8.
        time = isOver && !isLast ? Math.Min(time, clip.Length) : time % clip.Length;
        played[0] = new PlayedClip
        {
            Clip = clip,
            Weight = 1,
            LayerWeight = 1,
            Time = time,
        };
        actor.Pose.Update(played, actor.Clips.Controller, new Posture(), delta);
        // The hero starts 7 units up and lands after 0.4 seconds. Before its turn the value is
        // even higher: at -0.2 seconds it is 10.5.
        var up = Math.Max(0, 1 - since * 2.5f) * 7;
        // Leaving starts at 2.5 seconds, 0.7 after the dropout clip. One second later the hero has
        // sunk 14 units, moved back 2 and turned by 6 radians.
        var gone = isOut && !isLast ? Math.Max(0, since - 2.5f) : 0;
        actor.Shadow.Visible = up < 1 && gone <= 0;
        actor.Seen.Transform =
            Matrix4x4.CreateRotationY(MathF.PI + gone * 6)
            * Matrix4x4.CreateTranslation(actor.Place + new Vector3(0, up - gone * gone * 14, -gone * 2));
    }

    /// <summary>From afar, slowly nearer and a little to the side.</summary>
    void Film()
    {
        // With no actors the bounds below would keep their extreme start values and throw the
        // camera far off.
        if (actors.Count == 0)
            return;
        var low = new Vector3(float.MaxValue);
        var high = new Vector3(float.MinValue);
        foreach (var actor in actors)
        {
            low = Vector3.Min(low, actor.Place);
            high = Vector3.Max(high, actor.Place);
        }
        var middle = (isLast ? actors[0].Place : (low + high) / 2) + new Vector3(0, isLast ? 1.2f : 1.1f, 0);
        // The distance grows with the width of the row: 10 units give 10 * 0.78 + 3.2 = 11, and
        // rows under about 4.9 units stay at 7. The factor falls from 1.12 to 1 as Ease goes from
        // 0 to 1.
        var away =
            (isLast ? 6.8f : Math.Max(7, (high.X - low.X) * 0.78f + 3.2f)) * (1.12f - 0.12f * HudPaint.Ease(Age / 4));
        camera.Position =
            middle
            + Vector3.Transform(new Vector3(0, away * 0.22f, -away), Rotations.AboutUp(MathF.Sin(Age * 0.4f) * 9));
        camera.FieldOfView = FieldOfView;
        camera.LookAt(middle);
    }

    void Clear()
    {
        foreach (var actor in actors)
        {
            picture.Remove(actor.Seen);
            picture.Decals.Remove(actor.Shadow);
        }
        actors.Clear();
    }

    public void Dispose() => Clear();
}
