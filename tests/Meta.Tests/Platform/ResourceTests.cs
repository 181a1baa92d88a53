/*
 * Checks how asset paths are brought into one form and how texts, folders and settings are loaded
 * by them. The path tests call InternalPathConstants directly. The others run a Session on its
 * content, so they depend on files such as menus/pools being there.
 */
using Engine.Content;
using Engine.Rendering;
using Engine.UI;
using Newtonsoft.Json.Linq;
using Pexa.Meta.Configs;
using Pexa.Meta.Installers;
using Pexa.Meta.Platform.Assets;

namespace Pexa.Meta.Tests;

public sealed class ResourceTests
{
    /// <summary>
    /// The root folder is recognised in either case and not added twice. The way back drops it
    /// together with the extension, and backslashes become slashes.
    /// </summary>
    [Theory]
    [InlineData("Assets/Pexa/Resources/Configs/archive.bytes", "Configs/archive")]
    [InlineData("assets/pexa/resources/Configs/a.json", "Configs/a")]
    [InlineData(@"Sounds\a", "Sounds/a")]
    public void A_path_is_the_same_after_being_made_long_and_short(string path, string expected) =>
        Assert.Equal(expected, InternalPathConstants.GetResourcesPath(InternalPathConstants.GetFullResourcePath(path)));

    /// <summary>
    /// A path that already has the folder keeps its own spelling, lower case included.
    /// </summary>
    [Theory]
    [InlineData(@"client\a.json", "Assets/Configs/client/a.json")]
    [InlineData("assets/configs/a.json", "assets/configs/a.json")]
    public void A_path_of_the_content_gets_its_folder_once(string path, string expected) =>
        Assert.Equal(expected, InternalPathConstants.GetContentPath(path));

    [Fact]
    public void The_plain_provider_loads_files_and_folders_and_is_silent_about_what_is_missing()
    {
        using var session = new Session();
        using var errors = new LoggedErrors();
        var resources = session.Services.Make<ResourcesAssetProvider>();

        Assert.Contains("QuestTimer", resources.LoadText("menus/pools"));
        Assert.Contains(resources.LoadAssets<TextAsset>("menus/features"), file => file.Name == "shop");
        Assert.NotNull(Assert.Single(session.Await(resources.LoadAssetAsync<TextAsset>("menus/pools"))));
        // The file exists but is no sprite, which gives null; a missing text gives an empty
        // string, and neither may log an error.
        Assert.Null(resources.LoadAsset<Sprite>("menus/pools"));
        Assert.Empty(resources.LoadText("menus/nothing"));
        Assert.Empty(errors.Lines);
    }

    [Fact]
    public void An_entry_of_the_archive_can_be_bound_as_plain_text_or_as_the_settings_themselves()
    {
        // The bindings go in while the session is built. The first is read as text through
        // IAppSettings<string>, the second as the parsed object itself.
        using var session = new Session(c =>
        {
            c.BindConfigFromArchive<TextAppSettings>(paths => paths.LocalizationSettingsPath);
            c.BindJsonAppSettingNonLazy<JObject>("client/logSettings.json");
        });
        Assert.Equal(20, session.Get<JObject>().Value<int>("LogsMaxFiles"));
        Assert.Contains("English", session.Get<IAppSettings<string>>().Settings);
    }
}
