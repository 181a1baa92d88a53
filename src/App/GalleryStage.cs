/*
 * Draws hero bodies in chosen clips, either one live figure or a strip of still moments for shots.
 * The constructor reads hero, grade and clips from a text, joins the picture and the host, and
 * calls ShowFigures, which builds one figure for each clip and column. Frame lets Choose react to
 * the keys, then poses each figure from its clip and turns it by the shared yaw. Whenever the hero
 * or the clips change, ShowFigures has to run again, because the figures hold the skeleton and the
 * row of the old choice.
 */
using System.Numerics;
using Engine.Animation;
using Engine.Content;
using Engine.Entities;
using Engine.Hosting;
using Engine.Input;
using Engine.Rendering;
using Pexa.Common.Character.Skins;

namespace Pexa.App;

/// <summary>Shows a hero and its clips, in order to judge movement. In a window the clip plays: left and right choose
/// the clip, up and down the hero, and the mouse turns the hero. For a picture, each clip becomes a row of its
/// moments.</summary>
sealed class GalleryStage : IStage, IFrameStep
{
    const int Moments = 10;
    const float ColumnWidth = 1.35f,
        RowHeight = 2.1f;

    /// <summary>
    /// Row is an index into the clips shown. Moment is a share of the clip's length from 0 to 0.9,
    /// so a strip stops one step short of the end.
    /// </summary>
    sealed record Figure(MeshInstance Instance, BodyPose Pose, Vector3 Position, int Row, float Moment);

    readonly StageTools _tools;
    readonly Camera _camera = new();
    readonly AnimationLibrary _library;
    readonly SkinContent _skins;
    readonly HeroBody[] _heroes;
    readonly List<Figure> _figures = [];
    /// <summary>
    /// One entry, filled anew for each figure, so that posing needs no new array.
    /// </summary>
    readonly PlayedClip[] _played = new PlayedClip[1];
    string[] _clips;
    int _hero;
    float _yaw = 35,
        _time;

    public GalleryStage(StageTools tools, string what)
    {
        _tools = tools;
        World = new World("Gallery");
        _library = new AnimationLibrary(tools.Content);
        _skins = new SkinContent(tools.Content);
        _heroes = [.. _skins.Bodies];
        // The text is HERO, HERO/GRADE, HERO/CLIP or HERO/GRADE/CLIP. A grade begins with a digit.
        var parts = what.TrimEnd('/').Split('/');
        var grade = parts.Length > 1 && parts[1] is [>= '0' and <= '9', ..] ? parts[1] : "0";
        // Bodies are named HERO/GRADE, so a text without a grade looks for grade 0. An unknown
        // name throws, with a hint at a similar one.
        _hero = IndexOfKnown([.. _heroes.Select(body => body.Name)], $"{parts[0]}/{grade}", "hero");
        // The last part names clips if it does not begin with a digit, and commas separate them.
        // HERO/2/A,B shows grade 2 with a row for A and one for B; HERO/2 alone shows Idle.
        _clips =
            parts.Length > 1 && !char.IsDigit(parts[^1][0])
                ? [.. parts[^1].Split(',').Select(clip => Names[IndexOfKnown(Names, clip, "clip")])]
                : ["Idle"];
        tools.Picture.Cameras.Add(_camera);
        tools.Host.Add(this);
        ShowFigures();
    }

    public World World { get; }
    public string? Result => _tools.Input.IsDown(Key.Escape) ? "left" : null;

    string[] Names => [.. _library.ClipNames];
    /// <summary>
    /// Asking for shots is what turns the live figure into a strip.
    /// </summary>
    bool IsStrip => _tools.Options.Shots.Count > 0;

    static int IndexOfKnown(string[] all, string name, string kind) =>
        Array.IndexOf(all, name) is >= 0 and var index
            ? index
            : throw new ContentException($"There is no {kind} '{name}'.{Nearest.Hint(name, all)}");

    /// <summary>
    /// Takes the old figures out of the picture before it builds new ones, or both would be drawn.
    /// </summary>
    void ShowFigures()
    {
        foreach (var figure in _figures)
            _tools.Picture.Remove(figure.Instance);
        _figures.Clear();
        var skeleton = _heroes[_hero].Skeleton;
        var mesh = _heroes[_hero].Mesh;
        var material = _skins.MaterialOf(_skins.Find(_heroes[_hero].Name));
        var columns = IsStrip ? Moments : 1;
        for (var row = 0; row < _clips.Length; row++)
        for (var column = 0; column < columns; column++)
        {
            var pose = new BodyPose(skeleton);
            // Columns are centred on x = 0: ten of them reach from -6.075 to 6.075. Each further
            // row lies lower.
            var position = new Vector3((column - (columns - 1) / 2f) * ColumnWidth, -row * RowHeight, 0);
            // The instance gets its bones from the pose only here. Frame updates the pose and does
            // not assign them again.
            _figures.Add(
                new Figure(
                    _tools.Picture.Add(new MeshInstance(mesh, material) { Bones = pose.Skin, CastsShadow = false }),
                    pose,
                    position,
                    row,
                    (float)column / Moments
                )
            );
        }
        var height = _clips.Length * RowHeight;
        // Aims at the middle of the rows. Three rows in a strip give 0.85 - 2 * 2.1 / 2 = -1.25.
        _camera.Position = new Vector3(0, (IsStrip ? 0.85f : 0.9f) - (_clips.Length - 1) * RowHeight / 2, -12);
        // Half the visible height, large enough for all rows and, at 16 to 9, for all columns. A
        // strip of one clip needs 13.5 * 9 / 16 = 7.6 for its width, so the size is 3.8; from four
        // rows on, the height of 8.4 decides.
        _camera.OrthographicSize = Math.Max(height, IsStrip ? Moments * ColumnWidth * 9 / 16 : 2.6f) / 2;
        _camera.Background = Color.Hex("#9fd3ee");
        Console.WriteLine($"{_heroes[_hero].Name}, {mesh.TriangleCount} triangles: {string.Join(", ", _clips)}");
    }

    public void Frame(in FrameTime frame)
    {
        // Comes before the loop, because it may replace the list of figures.
        Choose();
        _time += frame.Delta;
        if (_tools.Input.IsDown(MouseButton.Left))
            _yaw -= _tools.Input.MouseDelta.X * 0.5f;
        foreach (var figure in _figures)
        {
            var set = _library.For(figure.Pose.Skeleton, HeroBody.Animator);
            var clip = set.Find(Hash128.Of(_clips[figure.Row]))!;
            // A clip that does not loop holds its last pose for 0.4 seconds before it starts
            // again. With a length of 1, time 1.2 is cut to 1, and time 1.4 is 0 again. A strip
            // ignores the clock: column 3 of a clip of 2 seconds shows 0.6.
            var pause = clip.Loop ? 0 : 0.4f;
            _played[0] = new PlayedClip
            {
                Clip = clip,
                Weight = 1,
                LayerWeight = 1,
                Time = IsStrip ? figure.Moment * clip.Length : Math.Min(_time % (clip.Length + pause), clip.Length),
            };
            figure.Pose.Update(_played, set.Controller, new Posture(), frame.Delta);
            // Turning comes before moving, so that each figure turns about its own place.
            figure.Instance.Transform =
                Matrix4x4.CreateRotationY((180 + _yaw) * MathF.PI / 180) * Matrix4x4.CreateTranslation(figure.Position);
        }
    }

    void Choose()
    {
        var input = _tools.Input;
        var across = Step(Key.RightArrow) - Step(Key.LeftArrow);
        var along = Step(Key.DownArrow) - Step(Key.UpArrow);
        if (across == 0 && along == 0)
            return;
        // Adding the length keeps the index from going negative: one step left from 0 ends at the
        // last clip. Any choice, even of another hero, leaves only the first of several clips.
        _clips = [Names[(IndexOfKnown(Names, _clips[0], "clip") + across + Names.Length) % Names.Length]];
        _hero = (_hero + along + _heroes.Length) % _heroes.Length;
        _time = 0;
        ShowFigures();

        int Step(Key key) => input.WasPressed(key) ? 1 : 0;
    }

    public void Dispose()
    {
        foreach (var figure in _figures)
            _tools.Picture.Remove(figure.Instance);
        _tools.Picture.Cameras.Remove(_camera);
        _tools.Host.Remove(this);
        World.Dispose();
    }
}
