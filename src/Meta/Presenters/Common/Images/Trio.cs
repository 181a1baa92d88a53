namespace Pexa.Meta.Presenters.Common;

/// <summary>Colours that the palette has in three tones: for the top of a key, its bottom and its edge.</summary>
public enum TrioColor
{
    Sun,
    Grass,
    Sky,
    Berry,
    Grape,
    Plate,
    Grey,
}

/// <summary>Paints the box on its object in the three tones of one colour.</summary>
public sealed class Trio : SceneBehaviour
{
    static readonly string[][] Tones =
    [
        .. Enum.GetNames<TrioColor>().Select(name => new[] { name, name + "Low", name + "Edge" }),
    ];

    public Box Box { get; set; } = null!;

    public TrioColor Color
    {
        get;
        set
        {
            field = value;
            if (IsRunning)
                OnEnabled();
        }
    }

    protected override void OnEnabled()
    {
        var views = UserInterface.Of(Stage.Picture).Views!;
        var tones = Tones[(int)Color];
        Box.Color = views.Palette(tones[0]);
        Box.Bottom = views.Palette(tones[1]);
        Box.Edge = views.Palette(tones[2]);
    }
}
