using Engine.Content;
using Pexa.Common.Player;

namespace Pexa.Meta.CharacterRenderer;

/// <summary>A mesh of a hero's grade, and the texture that colours it, if there is one.</summary>
public record struct GradeBaseTextureRef(int SkinId, int GradeId, string MeshId, Asset<Texture>? Value)
    : IBufferElement;

/// <summary>Singleton that lists the meshes of each grade of each hero.</summary>
public sealed class GradeBaseTextureStorage : IComponent, IDisposable
{
    /// <param name="HasMesh">Whether the grade has a mesh of that name.</param>
    public readonly record struct Result(Texture? Texture, bool HasMesh);

    readonly Dictionary<int, Dictionary<int, Dictionary<string, Asset<Texture>?>>> _skins = [];

    /// <summary>Adds a reference. Later references for the same mesh are ignored.</summary>
    public void Add(in GradeBaseTextureRef reference)
    {
        _skins.TryAdd(reference.SkinId, []);
        var grades = _skins[reference.SkinId];
        grades.TryAdd(reference.GradeId, []);
        grades[reference.GradeId].TryAdd(reference.MeshId, reference.Value);
    }

    /// <summary>Finds a mesh in a grade. If its texture isn't loaded yet, this waits for it.</summary>
    public Result Get(Skin skin, Mesh mesh)
    {
        if (!_skins.TryGetValue(skin.Id, out var grades))
            Log.Warning($"Skin not found in storage: {skin.Id}");
        else if (!grades.TryGetValue(skin.Grade, out var meshes))
            Log.Warning($"Grade not found in storage: {skin.Grade}");
        else if (!meshes.TryGetValue(mesh.Name, out var texture))
            Log.Info($"Mesh ({mesh.Name}) not found. It is a new mesh");
        else
            return new Result(texture?.Wait(), true);
        return default;
    }

    public void Dispose()
    {
        foreach (var texture in _skins.Values.SelectMany(grades => grades.Values).SelectMany(meshes => meshes.Values))
            texture?.Release();
    }
}

/// <summary>Moves the texture references that come with the content into the storage.</summary>
[InGroup<CharacterRendererUpdateGroup>]
public sealed class GradeBaseTextureRefInitializeSystem : SystemBase
{
    protected override void OnCreate()
    {
        World.Create(new GradeBaseTextureStorage());
        Require<GradeBaseTextureRef>();
    }

    protected override void OnUpdate()
    {
        using var lists = Query<GradeBaseTextureRef>().Copy();
        foreach (var list in lists)
        {
            foreach (var reference in World.Buffer<GradeBaseTextureRef>(list))
                World.Singleton<GradeBaseTextureStorage>().Add(reference);
            World.Remove<GradeBaseTextureRef>(list);
        }
    }
}
