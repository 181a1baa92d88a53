/*
 * Small subclasses at the end give abstract widget classes just enough body to run in a bare menu.
 * The tests click, change or destroy these widgets, run a frame where the menu has to catch up,
 * and compare what was recorded. Colour conversion needs no menu.
 */
using System.Numerics;
using Engine.Rendering;
using Engine.UI;
using Kestro.UI;
using Kestro.UI.Base;

namespace Pexa.Meta.Tests;

/// <summary>Tests base classes of the widget library that no view of the game uses.</summary>
public sealed class SpareWidgetTests
{
    [Fact]
    public void A_click_closes_the_tooltip_and_still_reaches_the_button_below()
    {
        using var menu = new Menu();
        var heard = new List<string>();
        var below = menu.Add("Below");
        below.Add<Box>();
        below.Add<Button>().Clicked.Subscribe(_ => heard.Add("button"));
        // The cover is added after the button and so lies above it. Both handlers write to one
        // list, whose order shows that the cover hears the click first and lets it through.
        var cover = menu.Add("Cover");
        cover.Add<Box>();
        cover.Add<Closer>().OnClick += () => heard.Add("close");
        menu.Frames();

        menu.Click(0);

        Assert.Equal(["close", "button"], heard);
    }

    [Fact]
    public void A_picture_holds_only_the_texture_that_it_shows()
    {
        using var menu = new Menu();
        var picture = menu.Add("Picture").Add<CountedPicture>();
        picture.imagePath = "first";
        var first = picture.texture;
        Assert.Equal([first], picture.Held);

        var second = new Texture("second", 4, 4);
        // Replacing the texture must give up the first one as well as take the second, or the list
        // would hold both.
        picture.texture = second;
        Assert.Equal([second], picture.Held);

        picture.Object.Destroy();
        menu.Frames();
        Assert.Empty(picture.Held);
    }

    /// <summary>
    /// The last two digits of the eight-digit row leave no trace in the hex text or the number.
    /// Three digits are not expanded but give white.
    /// </summary>
    [Theory]
    [InlineData("#3A7BD5", "3A7BD5", 0x3A7BD5)]
    [InlineData("3a7bd580", "3A7BD5", 0x3A7BD5)]
    [InlineData("3a7", "FFFFFF", 0xFFFFFF)]
    public void Colours_are_read_and_written_as_digits(string text, string hex, int number)
    {
        var color = ColorUtils.HexToColor(text);
        Assert.Equal(hex, ColorUtils.ColorToHex(color));
        Assert.Equal(number, ColorUtils.ColorToInt(color));
        Assert.True(color.EqualsEps(ColorUtils.IntToColor(number), 0.001f));
    }

    [Fact]
    public void A_rectangle_on_the_screen_is_told_from_the_top()
    {
        using var menu = new Menu();
        var rect = menu.Add("Corner").Add<Box>().Rect;
        // Anchors and pivot sit in the upper left corner, where y grows upwards, so -20 means 20
        // below the top. On the screen y is counted downwards and the same corner becomes (30,
        // 20).
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = new(0, 1);
        rect.AnchoredPosition = new(30, -20);
        rect.SizeDelta = new(100, 50);
        menu.Frames();

        var onScreen = QuorlRectTransformUtility.RectTransformToRect(rect);
        Assert.Equal((new Vector2(30, 20), new Vector2(100, 50)), (onScreen.Min, onScreen.Size));
    }

    sealed class Closer : TooltipCloserCommon<TooltipDataCommon>;

    sealed class CountedPicture : RawImageWrapper
    {
        /// <summary>
        /// A list rather than a set, so a texture that is registered twice shows up twice.
        /// </summary>
        public List<Texture?> Held { get; } = [];

        protected override void AddTextureToRegistry(Texture used) => Held.Add(used);

        protected override void RemoveTextureFromRegistry(Texture used) => Held.Remove(used);

        /// <summary>
        /// Makes a new texture named after the path, so the test needs no image on disk.
        /// </summary>
        protected override Texture LoadTexture(string path) => new(path, 4, 4);
    }
}
