using System.Numerics;
using Engine.Animation;
using Engine.Content;
using Engine.Entities;
using Engine.Hosting;
using Engine.Input;
using Engine.Rendering;
using Pexa.Common.Character.Skins;

namespace Pexa.App;

/// <summary>Shows one hero and its clips, to judge movement by. In a window it plays: left and right choose the clip, up and down
/// the hero, the mouse turns it. For a picture the moments of each clip stand side by side.</summary>
sealed class GalleryStage : IStage, IFrameStep
{
    const int Moments = 10;
    const float Apart = 1.35f,
        Above = 2.1f;

    sealed record Figure(MeshInstance Seen, BodyPose Pose, Vector3 Place, int Row, float Moment);

    readonly StageTools tools;
    readonly Camera camera = new();
    readonly AnimationLibrary library;
    readonly SkinContent skins;
    readonly HeroBody[] heroes;
    readonly List<Figure> figures = [];
    readonly PlayedClip[] played = new PlayedClip[1];
    string[] clips;
    int hero;
    float yaw = 35,
        time;

    public GalleryStage(StageTools tools, string what)
    {
        this.tools = tools;
        World = new World("Gallery");
        library = new AnimationLibrary(tools.Content);
        skins = new SkinContent(tools.Content);
        heroes = [.. skins.Bodies];
        // The last part is a clip unless it is a grade.
        var parts = what.TrimEnd('/').Split('/');
        var grade = parts.Length > 1 && parts[1] is [>= '0' and <= '9', ..] ? parts[1] : "0";
        hero = Known([.. heroes.Select(body => body.Name)], $"{parts[0]}/{grade}", "hero");
        clips =
            parts.Length > 1 && !char.IsDigit(parts[^1][0])
                ? [.. parts[^1].Split(',').Select(clip => Names[Known(Names, clip, "clip")])]
                : ["Idle"];
        tools.Picture.Cameras.Add(camera);
        tools.Host.Add(this);
        Stand();
    }

    public World World { get; }
    public string? Result => tools.Input.IsDown(Key.Escape) ? "left" : null;

    string[] Names => [.. library.ClipNames];
    bool IsStrip => tools.Options.Shots.Count > 0;

    static int Known(string[] all, string name, string kind) =>
        Array.IndexOf(all, name) is >= 0 and var index
            ? index
            : throw new ContentException($"There is no {kind} '{name}'.{Nearest.Hint(name, all)}");

    void Stand()
    {
        foreach (var figure in figures)
            tools.Picture.Remove(figure.Seen);
        figures.Clear();
        var skeleton = heroes[hero].Skeleton;
        var mesh = heroes[hero].Mesh;
        var material = skins.MaterialOf(skins.Find(heroes[hero].Name));
        var columns = IsStrip ? Moments : 1;
        for (var row = 0; row < clips.Length; row++)
        for (var column = 0; column < columns; column++)
        {
            var pose = new BodyPose(skeleton);
            var place = new Vector3((column - (columns - 1) / 2f) * Apart, -row * Above, 0);
            figures.Add(
                new Figure(
                    tools.Picture.Add(new MeshInstance(mesh, material) { Bones = pose.Skin, CastsShadow = false }),
                    pose,
                    place,
                    row,
                    (float)column / Moments
                )
            );
        }
        var height = clips.Length * Above;
        camera.Position = new Vector3(0, (IsStrip ? 0.85f : 0.9f) - (clips.Length - 1) * Above / 2, -12);
        camera.OrthographicSize = Math.Max(height, IsStrip ? Moments * Apart * 9 / 16 : 2.6f) / 2;
        camera.Background = Color.Hex("#9fd3ee");
        Console.WriteLine($"{heroes[hero].Name}, {mesh.TriangleCount} triangles: {string.Join(", ", clips)}");
    }

    public void Frame(in FrameTime frame)
    {
        Choose();
        time += frame.Delta;
        if (tools.Input.IsDown(MouseButton.Left))
            yaw -= tools.Input.MouseDelta.X * 0.5f;
        foreach (var figure in figures)
        {
            var set = library.For(figure.Pose.Skeleton, HeroBody.Animator);
            var clip = set.Find(Hash128.Of(clips[figure.Row]))!;
            var pause = clip.Loop ? 0 : 0.4f;
            played[0] = new PlayedClip
            {
                Clip = clip,
                Weight = 1,
                LayerWeight = 1,
                Time = IsStrip ? figure.Moment * clip.Length : Math.Min(time % (clip.Length + pause), clip.Length),
            };
            figure.Pose.Update(played, set.Controller, new Posture(), frame.Delta);
            figure.Seen.Transform =
                Matrix4x4.CreateRotationY((180 + yaw) * MathF.PI / 180) * Matrix4x4.CreateTranslation(figure.Place);
        }
    }

    void Choose()
    {
        var input = tools.Input;
        var across = Step(Key.RightArrow) - Step(Key.LeftArrow);
        var along = Step(Key.DownArrow) - Step(Key.UpArrow);
        if (across == 0 && along == 0)
            return;
        clips = [Names[(Known(Names, clips[0], "clip") + across + Names.Length) % Names.Length]];
        hero = (hero + along + heroes.Length) % heroes.Length;
        time = 0;
        Stand();

        int Step(Key key) => input.WasPressed(key) ? 1 : 0;
    }

    public void Dispose()
    {
        foreach (var figure in figures)
            tools.Picture.Remove(figure.Seen);
        tools.Picture.Cameras.Remove(camera);
        tools.Host.Remove(this);
        World.Dispose();
    }
}
