/*
 * Fills a scene with twelve animated bodies, each with a shadow decal, as a load for the renderer.
 * The constructor spreads them over the bodies and clips at hand and allocates all bone buffers
 * once. Frame then samples, places and skins each skeleton into those buffers. Dispose removes the
 * instances, the decals and the frame step.
 */
using System.Numerics;
using Engine.Animation;
using Engine.Hosting;
using Engine.Rendering;
using Pexa.Common.Character.Skins;

namespace Pexa.App;

/// <summary>Shows twelve heroes who each play another clip, as many as a full match has to draw.</summary>
sealed class HeroParade : IFrameStep, IDisposable
{
    const int Count = 12;

    /// <summary>
    /// Pose and Bones are work buffers with one entry per bone, which Frame overwrites. The
    /// finished skin matrices go to the instance's own array.
    /// </summary>
    readonly record struct Hero(
        Skeleton Skeleton,
        Clip Clip,
        MeshInstance Instance,
        Decal Shadow,
        BonePose[] Pose,
        Matrix4x4[] Bones
    );

    readonly StageTools _tools;
    readonly List<Hero> _heroes = [];

    public HeroParade(StageTools tools)
    {
        _tools = tools;
        var library = new AnimationLibrary(tools.Content);
        var bodies = new SkinContent(tools.Content).Bodies.ToArray();
        for (var i = 0; i < Count; i++)
        {
            // Spreads the choice over the whole list. With 24 bodies it takes each second one;
            // with 5, neighbours share a body.
            var body = bodies[i * bodies.Length / Count % bodies.Length];
            var skeleton = body.Skeleton;
            var clips = library.For(skeleton, HeroBody.Animator).Clips;
            // Two rows of six: x runs from -4 to 4, and z is -3.5 or -1.7.
            var position = new Vector3(i % 6 * 1.6f - 4, 0, i / 6 * 1.8f - 3.5f);
            var instance = tools.Picture.Add(
                new MeshInstance(body.Mesh, body.Material)
                {
                    Transform =
                        Matrix4x4.CreateRotationY(MathF.PI - position.X * 0.08f)
                        * Matrix4x4.CreateTranslation(position),
                    Bones = new Matrix4x4[skeleton.Count],
                }
            );
            var shadow = new Decal { Position = position, Size = new Vector3(1.1f, 0.6f, 1.1f) };
            tools.Picture.Decals.Add(shadow);
            _heroes.Add(
                new Hero(
                    skeleton,
                    clips[i * clips.Count / Count],
                    instance,
                    shadow,
                    new BonePose[skeleton.Count],
                    new Matrix4x4[skeleton.Count]
                )
            );
        }
        tools.Host.Add(this);
    }

    public void Frame(in FrameTime time)
    {
        foreach (var hero in _heroes)
        {
            // The buffer still holds the last frame's pose, so each sample has to start from
            // identity.
            hero.Pose.AsSpan().Fill(BonePose.Identity);
            // The lower bound of 0.1 keeps a clip of length zero from making the time NaN.
            hero.Clip.Sample((float)(time.Elapsed % Math.Max(0.1f, hero.Clip.Length)), 1, hero.Pose);
            // Skin reads the bones that Place has just filled, so the order matters.
            hero.Skeleton.Place(hero.Pose, Matrix4x4.Identity, hero.Bones);
            hero.Skeleton.Skin(hero.Bones, hero.Instance.Bones);
        }
    }

    public void Dispose()
    {
        foreach (var hero in _heroes)
        {
            _tools.Picture.Remove(hero.Instance);
            _tools.Picture.Decals.Remove(hero.Shadow);
        }
        _tools.Host.Remove(this);
    }
}
