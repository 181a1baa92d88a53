using System.Runtime.CompilerServices;
using Engine.Content;
using Engine.Hosting;
using Engine.Input;
using Engine.Rendering;
using Engine.Scenes;

namespace Engine.UI;

/// <summary>The menus and displays of a window. It passes pointers, keys and pads to the controls, runs the frames of
/// its <see cref="Stage"/>, and keeps all canvases up to date.</summary>
public sealed class UserInterface : IFrameStep, IDisposable
{
    static readonly ConditionalWeakTable<RenderScene, UserInterface> All = [];

    readonly RenderScene picture;
    readonly List<Canvas> canvases = [];

    public UserInterface(RenderScene picture, InputDevices devices, ContentFolder content)
    {
        this.picture = picture;
        Content = content;
        All.AddOrUpdate(picture, this);
        Fonts = new Fonts(content);
        Sprites = new SpriteLibrary(content);
        Stage = new SceneStage(picture);
        Devices = devices;
        Focus = new Focus(this);
        Pointers = new Pointers(this);
        PressGuard = new PressGuard(this);
        picture.Letters = Fonts.Letters;
        picture.Preparing += Update;
    }

    public static UserInterface Of(RenderScene picture) =>
        All.TryGetValue(picture, out var ui)
            ? ui
            : throw new InvalidOperationException(
                "A canvas needs a UserInterface for the picture that it is shown in; make that first."
            );

    /// <summary>The interface of a picture, or null for a picture without menus.</summary>
    public static UserInterface? TryOf(RenderScene picture) => All.TryGetValue(picture, out var ui) ? ui : null;

    public ContentFolder Content { get; }
    public SceneStage Stage { get; }
    public InputDevices Devices { get; }
    public Fonts Fonts { get; }
    public SpriteLibrary Sprites { get; }
    public Pointers Pointers { get; }

    /// <summary>The view library that was created last.</summary>
    public ViewLibrary? Views { get; internal set; }
    public Focus Focus { get; }
    public PressGuard PressGuard { get; }
    public float Time { get; private set; }
    public RenderScene Picture => picture;

    /// <summary>Changes when letters or sprites have moved in their atlas. Then all canvases have to be painted
    /// anew.</summary>
    internal int Generation => Fonts.Letters.Generation + Fonts.LanguageVersion + Sprites.Atlas.Generation;

    /// <summary>All active canvases.</summary>
    public IReadOnlyList<Canvas> Canvases => canvases;

    public void Frame(in FrameTime time)
    {
        Time = (float)time.UnscaledElapsed;
        PressGuard.Frame();
        Pointers.Frame();
        Focus.Frame(time.UnscaledDelta);
        Stage.Frame(time);
        Update();
    }

    /// <summary>The part of the screen, in pixels, that no round corner or notch covers.</summary>
    public Rect SafeArea => new(default, picture.Screen);

    /// <summary>Raised once per frame, before and after rectangles are laid out.</summary>
    public event Action? LayoutStarts,
        LayoutDone;

    /// <summary>True during layout and painting. Changes made then are seen in the next frame at the
    /// earliest.</summary>
    public bool IsUpdating { get; private set; }

    /// <summary>Lays out and paints all that has changed.</summary>
    public void Update()
    {
        if (IsUpdating)
            return;
        IsUpdating = true;
        try
        {
            LayoutStarts?.Invoke();
            for (var i = 0; i < canvases.Count; i++)
                if (canvases[i].IsRoot)
                    canvases[i].UpdateLayout();
            LayoutDone?.Invoke();
            for (var i = 0; i < canvases.Count; i++)
                if (canvases[i].IsRoot)
                    canvases[i].Update();
        }
        finally
        {
            IsUpdating = false;
        }
    }

    internal void Add(Canvas canvas)
    {
        canvases.Add(canvas);
        picture.Canvases.Add(canvas.Picture);
    }

    internal void Remove(Canvas canvas)
    {
        canvases.Remove(canvas);
        picture.Canvases.Remove(canvas.Picture);
    }

    public void Dispose()
    {
        Stage.Clear();
        picture.Preparing -= Update;
        All.Remove(picture);
    }
}
