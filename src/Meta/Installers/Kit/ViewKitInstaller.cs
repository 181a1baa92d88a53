using Engine.Rendering;
using Kestro.UI.Base;
using Pexa.Meta.Infrastructure;

namespace Pexa.Meta.Installers;

/// <summary>Binds the pools and factories from which the views of a scene get their cells and materials.</summary>
[InstallIn(Contexts.Scenes, InstallStep.Last)]
public sealed class ViewKitInstaller(
    Contexts context,
    PoolableControlPathConfig cells,
    MenuTables tables,
    PoolableMaterialConfig materials,
    PoolableMaterialLoader loader
) : Installer
{
    const int MaterialCopies = 8;

    /// <summary>Whether the pools are filled in advance, instead of when a cell is first needed.</summary>
    public bool FillsAhead { get; set; } = true;

    public override void InstallBindings()
    {
        Container.Single<NotificationControlBinderStrategy>();
        BindCells();
        BindMaterials();
    }

    /// <summary>Binds the factories of all cells. Each cell is available in each scene, but only the cells that the
    /// scene usually shows are created in advance. A match has them before it begins, since it must not stutter; the
    /// menus get them bit by bit, because players wait for the lobby.</summary>
    void BindCells()
    {
        var scene = context switch
        {
            Contexts.Meta => PoolScene.Menus,
            Contexts.Core => PoolScene.Match,
            _ => PoolScene.Entry,
        };
        var ahead = cells.Pools(scene).ToDictionary(pool => pool.Type, pool => pool.Size);
        var filler = FillsAhead && scene != PoolScene.Match ? new PoolFiller() : null;
        if (filler != null)
            Container.Given(filler).And<ITickable>();
        var factories = Container.Factories<PoolableComponentType, PoolableBaseControl>();
        foreach (var (type, cell) in tables.Cells)
            factories
                .Add(type)
                .FromPool<PoolableBaseControl>(
                    Container,
                    ahead.GetValueOrDefault(type),
                    cell.Template,
                    FillsAhead && ahead.ContainsKey(type),
                    filler
                );
        Container.Single<PoolableControlsFactory>();
    }

    void BindMaterials()
    {
        var factories = Container.Factories<PoolableAssetType, PoolableAsset>();
        foreach (var type in materials.Materials.Keys)
        {
            var material = new Lazy<Material>(() => loader.Load(type));
            factories
                .Add(type)
                .FromPool<Material>(
                    Container,
                    MaterialCopies,
                    () => loader.Copy(material.Value),
                    loader.SpawnBackgroundMaterial,
                    eager: false
                );
        }
        Container.Single<PoolableAssetFactory>();
    }
}
