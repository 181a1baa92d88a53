/*
 * Checks how texts with placeholders are parsed, split into rows and looked up by language, and
 * how Hindi text and fonts are fitted to a script. The lookups draw on one small source, Tables,
 * whose greeting differs by language, so a returned greeting tells which table answered. Provider
 * wires that source into a LocalizationProvider and hands out the config through which a test
 * switches the language. The test of the cached Localization class feeds it the same tables
 * through Init and counts the reads.
 */
using Google.Protobuf;
using Kestro.Localization;
using Kestro.UI.Base;
using Pexa.Common.Localization;
using Pexa.Meta.Platform.Localization;
using Pexa.Meta.PresentationModels;
using static Kestro.Localization.ExtSystemLanguage;

namespace Pexa.Meta.Tests;

public sealed class LocalizationTests
{
    readonly Tables _tables = new();

    /// <summary>
    /// An expected entry is a section's ID and the Index of its positions. The two {image1} get 0
    /// and 1, a picture marked row gets -1, and {0} has a section without positions. In the last
    /// case {name}, {text:5} and the loose braces yield no section and do not shift the count for
    /// {image3:abc}.
    /// </summary>
    [Theory]
    [InlineData("a {image1} b {image1:50}", "1@0,1")]
    [InlineData("{image2:row}{0}", "2@-1 0@")]
    [InlineData("} {name} {text:5} {image3:abc} {", "3@0")]
    public void Sections_are_found_and_stray_braces_are_text(string text, string sections) =>
        Assert.Equal(
            sections,
            string.Join(
                ' ',
                new LocaleString(text).Sections.Select(section =>
                    $"{section.ID}@{string.Join(',', section.Positions.Select(position => position.Index))}"
                )
            )
        );

    [Fact]
    public void A_section_and_the_place_of_a_picture_can_be_replaced()
    {
        var text = new LocaleString("{0} and {image1} with {image1:50}");
        var picture = text.GetSectionByID(1)!;
        var (first, second) = (picture.Positions[0], picture.Positions[1]);
        picture.ReplacePositionAtIndex(second.Index, second with { Index = 7 });
        // No position has the Index 5, so neither 0 nor the new 7 may be lost here.
        picture.ReplacePositionAtIndex(5, first);
        Assert.Equal([true, false, true], new[] { first.Index, second.Index, 7 }.Select(picture.ContainsPosition));

        // The replacement takes the slot of the old section, which is why 3 comes before 1.
        text.ReplaceSectionWithID(0, new("{3}"));
        Assert.Equal([3, 1], text.Sections.Select(section => section.ID));
    }

    /// <summary>
    /// The input is a verbatim string: its \n is a backslash and an n, and comes out as a real line
    /// break. The picture's 80 is rewritten to row.
    /// </summary>
    [Fact]
    public void Rows_break_between_words_and_keep_their_pictures() =>
        Assert.Equal(
            "win\n{image0:row} crowns\nfor all",
            new LocaleString(@"win\n{image0:80} crowns for all").SplitByRows(14, "").Value
        );

    /// <summary>
    /// Greek has neither a table nor a fallback and ends at English; Dutch has no table but names
    /// German, which has one. German and French have tables without "bye": German leads on to
    /// Greek, French to Italian and back again, so the search has to leave that circle and end at
    /// English.
    /// </summary>
    [Theory]
    [InlineData(German, German, "Hallo")]
    [InlineData(Greek, English, "Hello")]
    [InlineData(Dutch, German, "Hallo")]
    [InlineData(French, French, "Salut")]
    public void A_language_settles_on_one_with_texts_also_in_a_circle_of_fallbacks(
        ExtSystemLanguage wanted,
        ExtSystemLanguage settled,
        string hello
    )
    {
        using var menu = new Menu();
        var provider = Provider(menu, out var config);
        var switches = 0;
        provider.LanguageSwitched += () => switches++;

        config.Localization.CurrentLanguage.SetAndTell(wanted);

        Assert.Equal(settled, provider.Language);
        Assert.Equal(1, switches);
        Assert.Equal([hello, "Bye {0}", "err_nothing"], provider.Get(["hello", "bye", "nothing"]));
        // The argument looks like a placeholder itself and must stay as it is, so a filled text
        // may not be filled a second time.
        Assert.Equal("Bye {1}", LabelModel.Alias("bye", "{1}").Resolve(provider));
    }

    [Fact]
    public void The_language_dialog_starts_on_the_current_language()
    {
        using var menu = new Menu();
        var provider = Provider(menu, out var config);
        config.Localization.CurrentLanguage.Value = German;
        using var dialog = new ChooseLanguageDialogData(provider, config);
        _ = dialog.Languages;

        dialog.ApplyCurrentSelected();
        Assert.Equal(German, provider.Language);
        // The first apply, made without a step, has shown that the selection began on German;
        // English lies one step to its left.
        dialog.NavigateTo(Pexa.Utils.GridNavigator.GridNavDirection.Left);
        dialog.ApplyCurrentSelected();
        Assert.Equal(English, provider.Language);
    }

    [Fact]
    public void The_cached_provider_reads_its_source_once_for_a_version_and_a_language()
    {
        using var folder = new TestDataFolder();
        var reads = 0;
        var provider = new Localization(_tables, Engine.Hosting.DataFolder.Require("texts"), () => "1");

        Start();
        // Version and language are the same as before, so this start must not call the callback,
        // and reads stays at 1.
        Start();
        // A key that begins with a bar is not looked up: the rest of it, trimmed, is the text.
        Assert.Equal(["Hello", "word", "err_nothing"], provider.Get(["hello", "| word ", "nothing"]));
        Assert.Equal(1, reads);
        provider.SetCurrentLanguage(German);
        Assert.Equal("Hallo", provider.Get("hello").Value);
        Start(French);
        Assert.Equal("Salut", provider.Get("hello").Value);

        // Appended texts only fill gaps: "hello" keeps "Salut" despite the "Allô" given here.
        // Reloading drops the additions, and "more" is unknown again.
        var more = new LocalizationDTO { Localizations = { ["hello"] = new("Allô"), ["more"] = new("Encore") } };
        provider.AppendLocalization(more.ToByteArray());
        Assert.Equal(["Salut", "Encore"], provider.Get(["hello", "more"]));
        provider.ReloadCurrentLanguage();
        Assert.Equal(["Salut", "err_more"], provider.Get(["hello", "more"]));
        provider.Reset();

        void Start(ExtSystemLanguage language = English) =>
            provider.Init(
                language,
                _tables.GetLocalizationSettings(),
                (_, file) =>
                {
                    reads++;
                    return _tables.GetLocalizationBytes(file);
                }
            );
    }

    /// <summary>
    /// The expected glyphs are code points of Unicode's private use area, so they need a font made
    /// for them. In the last case the first vowel sign moves before its consonant, while the second
    /// follows a space and stays.
    /// </summary>
    [Theory]
    [InlineData("शक्ति", "श\uf320\uf33aत")]
    [InlineData("ट्टी चक्र", "\uf5a2\uf61fी च\uf3d1")]
    [InlineData("मिल ि", "िमल ि")]
    public void Joined_letters_of_Hindi_become_glyphs_and_the_short_i_goes_in_front(string text, string corrected)
    {
        Assert.Equal(corrected, HindiCorrector.Correct(text));
        // None is spoilt by a shorter one that was replaced before it.
        Assert.All(HindiCorrector.gsub, pair => Assert.Equal(pair.dest, HindiCorrector.Correct(pair.source)));
    }

    [Fact]
    public void A_label_wears_the_font_of_its_language_only_where_it_is_told_to()
    {
        using var menu = new Menu();
        var provider = Provider(menu, out var config);
        var plain = menu.Add("Plain").Add<PlainLabel>();
        plain.Provider = provider;
        var rich = menu.Add("Rich").Add<PexaTextWrapper>();
        rich.SetDependency(provider, menu.Services.Make<RichTextFontsProvider>());
        Assert.Equal((null, 400, null), Show(Thai));
        plain.WearsScriptFont = rich.WearsScriptFont = true;
        Assert.Equal(("Thai", 600, "Thai"), Show(Thai));
        Assert.Equal((null, 400, "Title"), Show(English));

        (string?, int, string?) Show(ExtSystemLanguage language)
        {
            config.Localization.CurrentLanguage.SetAndTell(language);
            // The weight is set here only until the label manages its font, so the 400 expected
            // for English at the end must be restored by the label after Thai's 600.
            if (!plain.WearsScriptFont)
                plain.Weight = 400;
            plain.Text = rich.Text = $"{language}";
            return (plain.Font?.Name, plain.Weight, rich.Font?.Name);
        }
    }

    sealed class PlainLabel : TextWrapperBase
    {
        public ILocalizationProvider? Provider { get; set; }
        protected override ILocalizationProvider? LocalizationProvider => Provider;
    }

    LocalizationProvider Provider(Menu menu, out LocalizationConfigProvider config)
    {
        config = new LocalizationConfigProvider(new LocalizationConfigFactory(_tables));
        var provider = new LocalizationProvider(
            config,
            new FontsBaker(menu.Services.Make<RichTextFontsProvider>(), menu.UI)
        );
        provider.Initialize();
        return provider;
    }

    sealed class Tables : ILocalizationResourcesProvider, ICurrentLanguageHolder
    {
        static readonly Dictionary<ExtSystemLanguage, string> Hellos = new()
        {
            [English] = "Hello",
            [German] = "Hallo",
            [French] = "Salut",
            [Italian] = "Ciao",
            [Thai] = "สวัสดี",
        };

        /// <summary>
        /// The greeting doubles as the file name, and GetLocalizationBytes writes the name it is
        /// given into "hello".
        /// </summary>
        public Dictionary<ExtSystemLanguage, LocalizationSettings> GetLocalizationSettings() =>
            Hellos.ToDictionary(pair => pair.Key, pair => new LocalizationSettings { fileName = pair.Value });

        public Fallback GetLocalizationFallback() =>
            new()
            {
                Fallbacks =
                {
                    [Dutch] = German,
                    [German] = Greek,
                    [French] = Italian,
                    [Italian] = French,
                },
            };

        public ArraySegment<byte> GetLocalizationBytes(string fileName)
        {
            var table = new LocalizationDTO { Localizations = { ["hello"] = new(fileName) } };
            // Only English has "bye", so asking for it in another language tests the fallbacks.
            if (fileName == Hellos[English])
                table.Localizations["bye"] = new("Bye {0}");
            return table.ToByteArray();
        }

        public ExtSystemLanguage GetCurrentLanguage(ExtSystemLanguage defaultLanguage) => defaultLanguage;

        public void SetCurrentLanguage(ExtSystemLanguage language) { }
    }
}
