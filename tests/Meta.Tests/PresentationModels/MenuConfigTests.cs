/*
 * Checks that the data behind the menus fits the code that uses it: records can be converted to
 * their types, view templates can be loaded, and sprite names lead to a picture. All tests work on
 * one Menu with its services and content, without a game session.
 */
using Engine.UI;
using Pexa.Meta.Platform.Assets;
using Pexa.Meta.Platform.Localization;
using Pexa.Meta.PresentationModels;

namespace Pexa.Meta.Tests;

public sealed class MenuConfigTests : IDisposable
{
    readonly Menu _menu = new();

    [Fact]
    public void Every_authored_record_can_be_read()
    {
        var files = _menu.UI.Content.Names("menus/presenters", "*.json").Select(Path.GetFileNameWithoutExtension);
        Type[] types = [.. typeof(MenuTables).Assembly.GetTypes(), typeof(RichTextFallbackFontsConfig)];
        // A record is matched to its type by file name, so a file without a type of that name is
        // passed over. The loop asserts nothing itself: a record that does not fit its type has to
        // throw in Convert.
        foreach (var type in types.Where(type => files.Contains(type.Name)))
            new Engine.Content.AuthoredJson().Convert(
                Engine.Content.AuthoredJson.Tree(_menu.UI.Content, $"menus/presenters/{type.Name}.json"),
                type,
                type.Name
            );
        Assert.Equal("rarity_3", _menu.Services.Get<RarityConfig>().GetRaritySettings(3).NameAlias);
    }

    [Fact]
    public void Every_view_that_a_feature_names_is_there()
    {
        var views = new ViewLibrary(_menu.UI, Installers.MenuServicesInstaller.ViewAssemblies);
        using var pictures = new CharacterRenderer.ModelPictures(_menu.UI, new(_menu.UI.Content));
        pictures.Initialize();
        // Here too the failure is an exception, thrown when a template cannot be loaded.
        foreach (var template in _menu.Services.Get<MenuTables>().Templates)
            views.Template(template);
        Assert.All(
            _menu.Services.Get<PoolableControlPathConfig>().Pools(PoolScene.Entry),
            row => Assert.InRange(row.Size, 2, 3)
        );
    }

    [Fact]
    public void A_missing_sprite_is_the_one_for_no_image_however_it_is_asked_for()
    {
        var sprites = _menu.Services.Get<ISpriteRepository>();
        // Both requests write into this list, and by the time it is read a single name is
        // expected, that of no_image.
        var later = new List<string>();
        sprites.GetAsync("icons/gem").Subscribe(sprite => later.Add(sprite.Name));
        sprites.GetAsync("../fonts").Subscribe(sprite => later.Add(sprite.Name));

        // The leading folder and the upper case of the path make no difference, while the misspelt
        // name on the next line falls back to no_image.
        Assert.Same(_menu.UI.Sprites["icons/coin"], sprites.Get("Sprites/Icons/coin"));
        Assert.Same(_menu.UI.Sprites["no_image"], sprites.Get("icons/cion"));
        Assert.Equal([_menu.UI.Sprites["no_image"].Name], later);
    }

    public void Dispose() => _menu.Dispose();
}
