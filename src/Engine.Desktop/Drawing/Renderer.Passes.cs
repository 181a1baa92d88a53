namespace Engine.Desktop.Drawing;

/// <summary>The passes that draw the world, in their order. Each camera has all but the first.
/// <code>
/// pass            the level   moving objects
/// Shadows         yes         that cast one
/// Bodies                      solid ones, except those that come last
/// Outlines                    of the same
/// the level       yes
/// HiddenOutlines              that show through walls, only where something hides them
/// LastBodies                  that have such an outline, heroes, and what they wear
/// LastOutlines                of the same
/// decals, sky
/// Transparent                 transparent ones; then particles and trails
/// </code></summary>
public sealed unsafe partial class Renderer
{
    /// <summary>The passes that an object takes part in.</summary>
    [Flags]
    enum Passes
    {
        None = 0,
        Shadows = 1,
        Bodies = 2,
        Outlines = 4,
        HiddenOutlines = 8,
        LastBodies = 16,
        LastOutlines = 32,
        Transparent = 64,
    }

    /// <summary>Returns the program of a pass, apart from what its objects need.</summary>
    static Variant ProgramOf(Passes pass) =>
        pass switch
        {
            Passes.Shadows => Variant.Shadow,
            Passes.Outlines or Passes.LastOutlines => Variant.Outline,
            Passes.HiddenOutlines => Variant.Outline | Variant.Through,
            _ => Variant.Instanced,
        };

    /// <summary>Whether objects are seen through in a pass where they hide the camera's subject. Transparent ones always
    /// are, and a shadow hides nobody.</summary>
    static bool OpensBeforeSubject(Passes pass) => pass is not (Passes.Shadows or Passes.Transparent);

    static Passes PassesOf(
        bool isTransparent,
        bool castsShadow,
        bool isOutlined,
        bool isOutlinedThroughWalls,
        bool isLast
    )
    {
        if (isTransparent)
            return Passes.Transparent;
        var passes = isLast ? Passes.LastBodies : Passes.Bodies;
        if (castsShadow)
            passes |= Passes.Shadows;
        if (isOutlined)
            passes |= isLast ? Passes.LastOutlines : Passes.Outlines;
        if (isOutlinedThroughWalls)
            passes |= Passes.HiddenOutlines;
        return passes;
    }
}
