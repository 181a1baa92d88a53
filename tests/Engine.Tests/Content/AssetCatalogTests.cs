/*
 * Checks how the asset catalog finds, shares, releases and loads assets, using the content that
 * the test screen brings along. The catalog is built over the screen's UI with pairs that
 * translate the beginnings of keys. Loads that finish in the background are handed over when the
 * host runs a frame, so tests that wait for something must run frames themselves.
 */
using System.Numerics;
using System.Reactive.Disposables;
using Engine.Audio;
using Engine.Content;
using Engine.Entities;
using Engine.Hosting;
using Engine.Input;
using Engine.Maths;
using Engine.Reactive;
using Engine.Rendering;
using Engine.Scenes;
using Engine.Tweens;
using Engine.UI;

namespace Engine.Tests;

public class AssetCatalogTests : IDisposable
{
    sealed record Purchase(string DefaultProduct);

    const string Record = "Configs/Presenters/TestPurchaseConfig.asset";

    readonly GameHost host = new() { Strict = true };
    readonly Screen screen = new();
    readonly AssetCatalog assets;

    public AssetCatalogTests() =>
        assets = new AssetCatalog(screen.UI, new ViewLibrary(screen.UI), ("MetaContent/", ""), ("Configs/", "menus/"));

    public void Dispose()
    {
        screen.Dispose();
        host.Dispose();
    }

    [Fact]
    public void Keys_find_assets_by_the_type_that_is_wanted_and_never_leave_the_folder()
    {
        Assert.Equal("no_image", assets.Load<Sprite>("MetaContent/Sprites/no_image.png")!.Name);
        // Case, slashes and file extension make no difference to a key, and a sprite is the same
        // object whether loaded by itself or taken from its atlas.
        Assert.Same(assets.Load<Sprite>("icons/coin"), assets.Load<SpriteAtlas>(@"Sprites\Icons.spriteatlas")!["coin"]);
        Assert.Same(assets.Load<Sprite>("icons/coin")!.Texture, assets.Load<Texture>("icons/coin"));
        Assert.NotNull(assets.Load<SceneObject>("Controls/Button.view")!.Get<Button>());
        Assert.Equal("Mitr", assets.Load<TextFont>("Fonts/thai.asset")!.Family);
        Assert.Contains("defaultProduct", assets.Load<TextAsset>(Record)!.Text);
        Assert.True(assets.Exists(Record) && assets.Load<Purchase>(Record)!.DefaultProduct != "");
        // The key exists as a view but not as a sprite, so the wanted type decides.
        Assert.Null(assets.Load<Sprite>("controls/Button"));
        foreach (
            var key in new[]
            {
                "icons/coins",
                "../README.md",
                "sprites/../../README.md",
                screen.Content.PathOf("fonts.json"),
            }
        )
            Assert.False(assets.Exists(key));
    }

    [Fact]
    public void An_asset_is_shared_until_everybody_who_loaded_it_has_released_it()
    {
        // Loads and releases are counted: two loads and one release leave 1, the next load makes
        // 2, and two more releases make 0. Only then does a load build a new object.
        var first = assets.Load<Purchase>(Record)!;
        var view = assets.Load<SceneObject>("controls/Button")!;
        assets.Load<Purchase>(Record);
        assets.Release(first);
        Assert.Same(first, assets.Load<Purchase>(Record));
        assets.Release(first);
        assets.Release(first);
        Assert.NotSame(first, assets.Load<Purchase>(Record));

        var unheld = screen.UI.Views!.Template("controls/Tab");
        assets.DropUnused().Subscribe();
        host.RunFrames(1);
        // The button was loaded through the catalog and not released, so its template stays; the
        // tab was only looked up, so it is built again.
        Assert.Same(view, screen.UI.Views.Template("controls/Button"));
        Assert.NotSame(unheld, screen.UI.Views.Template("controls/Tab"));
    }

    [Fact]
    public void What_is_loaded_in_the_background_comes_later_on_the_main_thread()
    {
        var got = new List<object?>();
        assets.LoadAsync<Purchase>(Record).Subscribe(Take);
        assets.LoadAsync<SpriteAtlas>("waiting").Subscribe(Take);
        assets.LoadAsync<Sprite>("nothing").Subscribe(Take);
        // Disposed at once, so it must deliver nothing. That leaves four results from five
        // requests.
        assets.LoadAsync<Sprite>("icons/gem").Subscribe(Take).Dispose();
        assets.LoadAsync<Gradient>(Record).Subscribe(Take, Take);
        Assert.Empty(got);
        Assert.True(
            SpinWait.SpinUntil(
                () =>
                {
                    host.RunFrames(1);
                    return got.Count >= 4;
                },
                TimeSpan.FromSeconds(20)
            )
        );
        // Sorted by name because the order of arrival isn't fixed. The empty name stands for the
        // null of the missing sprite, and the exception comes from reading the record as a
        // gradient.
        Assert.Equal(
            ["", "ContentException", "Purchase", "SpriteAtlas"],
            got.Select(asset => asset?.GetType().Name ?? "").Order()
        );

        // A result on the wrong thread is replaced by a string, whose type name then spoils the
        // comparison.
        void Take(object? asset) => got.Add(host.MainThread.IsCurrent ? asset : "from another thread");
    }
}
