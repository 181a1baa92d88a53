namespace Pexa.Client.Character;

public static class HeroHeight
{
    const float Usual = 1.8f;

    /// <summary>The top of a character as it is seen, hat included: heroes come in all sizes.</summary>
    public static bool TryGetTopOfHead(this World world, Entity character, out Vector3 top)
    {
        var isThere = world.TryGet(character, out LocalToWorld place);
        world.TryGet(character, out ActualSkinData skin);
        var height =
            world.TryGet(skin.GradeEntity, out RenderMesh body) && body.Mesh is { } mesh ? mesh.Bounds.Max.Y : Usual;
        top = place.Position + Vector3.UnitY * height;
        return isThere;
    }
}
