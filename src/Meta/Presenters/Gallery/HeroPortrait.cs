/*
 * Draws an animated hero into a texture shown by the RawImage on the same object. Show puts a mesh
 * into the shared Stage.Picture, OnFrame poses and turns it, and the Lens camera renders into the
 * texture. Play changes the clip, which falls back to Idle when it ends. Frames do nothing until
 * Show has been called, and SetDependency must precede that.
 */
using System.Numerics;
using Engine.Animation;
using Engine.Entities;
using Engine.Hosting;
using Engine.Rendering;
using Engine.Scenes;
using Engine.UI;
using Pexa.Common.Character.Skins;

namespace Pexa.Meta.Gallery;

/// <summary>A living hero in a view: a camera of its own draws him into the picture on this object. Dragging turns him.</summary>
sealed class HeroPortrait : SceneBehaviour, IDrag, IRectListener
{
    const string Rest = "Idle";

    /// <summary>
    /// Tiny until OnRectChanged gives it the size of the view.
    /// </summary>
    readonly RenderTexture texture = new("portrait", 2, 2) { Samples = 4 };
    readonly PlayedClip[] played = new PlayedClip[1];
    AnimationLibrary library = null!;
    SkinContent skins = null!;
    MeshInstance? seen;
    BodyPose pose = null!;
    string clip = Rest;
    float time;

    public SceneCamera Lens { get; set; } = null!;

    /// <summary>Degrees.</summary>
    public float Turn { get; set; } = 20;

    public void SetDependency(AnimationLibrary library, SkinContent skins)
    {
        this.library = library;
        this.skins = skins;
    }

    public void Show(HeroBody body)
    {
        // Takes the former hero out of the picture, so that two never stand in it.
        OnDestroyed();
        pose = new BodyPose(body.Skeleton);
        seen = Stage.Picture.Add(
            new MeshInstance(body.Mesh, skins.MaterialOf(skins.Find(body.Name)))
            {
                Bones = pose.Skin,
                Layer = Object.Layer,
                CastsShadow = false,
                ReceivesShadow = false,
            }
        );
    }

    /// <summary>Once; then he rests again.</summary>
    public void Play(string name)
    {
        // The next frame uses the clip without a null check, so the name must exist in the library
        // for this skeleton.
        clip = name;
        time = 0;
    }

    public void OnDrag(PointerData pointer) => Turn -= pointer.Delta.X * 0.6f;

    public void OnRectChanged()
    {
        var rect = Object.Get<RectTransform>()!;
        // In real pixels: 300 x 400 at scale 1.5 gives 450 x 600. The lower bound of 1 keeps an
        // empty rect from asking for a texture of size zero.
        var pixels = Vector2.Max(rect.Size * rect.Canvas!.ScaleFactor, Vector2.One);
        texture.Resize((int)pixels.X, (int)pixels.Y);
    }

    protected override void OnStart()
    {
        Object.Get<RawImage>()!.Texture = Lens.Camera.Target = texture;
        new ShaderCollection([Shaders.Hero, Shaders.Glazed, Shaders.Glowing]).WarmUp(Stage.Picture);
    }

    protected override void OnFrame(in FrameTime frame)
    {
        if (seen == null)
            return;
        var clips = library.For(pose.Skeleton, HeroBody.Animator);
        // Advances the time inside the test. At the end of a clip, Play sets Idle and time 0,
        // which also makes Idle loop; hence the second lookup below.
        if ((time += frame.UnscaledDelta) >= clips.Find(Hash128.Of(clip))!.Length)
            Play(Rest);
        played[0] = new PlayedClip
        {
            Clip = clips.Find(Hash128.Of(clip))!,
            Weight = 1,
            LayerWeight = 1,
            Time = time,
        };
        pose.Update(played, clips.Controller, new Posture(), frame.UnscaledDelta);
        // Half a turn is added to Turn, so the initial 20 degrees become 200.
        seen.Transform = Matrix4x4.CreateRotationY((180 + Turn) * MathF.PI / 180);
    }

    protected override void OnDestroyed()
    {
        if (seen != null)
            Stage.Picture.Remove(seen);
    }
}
