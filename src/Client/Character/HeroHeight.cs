namespace Pexa.Client.Character;

public static class HeroHeight
{
    const float Usual = 1.8f;

    /// <summary>Gets the highest point of a character's visible body, hat included.</summary>
    public static bool TryGetTopOfHead(this World world, Entity character, out Vector3 top)
    {
        var isThere = world.TryGet(character, out LocalToWorld transform);
        world.TryGet(character, out ActualSkinData skin);
        var height =
            world.TryGet(skin.GradeEntity, out RenderMesh body) && body.Mesh is { } mesh ? mesh.Bounds.Max.Y : Usual;
        top = transform.Position + Vector3.UnitY * height;
        return isThere;
    }
}
