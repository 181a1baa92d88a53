namespace Pexa.Meta.CharacterRenderer;

/// <summary>
/// Sets up the cameras for pictures of heroes and toys in menus: a transparent background and a flattering light,
/// whatever level is loaded.
/// </summary>
static class Studio
{
    public const int Samples = 4;

    /// <summary>Shines from the upper left, for a camera that looks along -Z.</summary>
    static readonly Sun Light = new()
    {
        Direction = Vector3.Normalize(new Vector3(-0.5f, -0.62f, -0.75f)),
        CastsShadows = false,
    };

    public static Camera NewCamera(string name, int layer) =>
        new()
        {
            Name = name,
            Layers = 1u << layer,
            Background = new Color(0, 0, 0, 0),
            Sun = Light,
            Far = 40,
            Depth = -10,
        };
}
