namespace Pexa.Common.Bot.Interfaces;

/// <summary>Provides the rating of the room's players, to which bots are adapted.</summary>
public interface IBotRatingProvider
{
    int GetRating();
    void SetRealRoomRating(int rating);

    /// <summary>Removes the rating that a tester has set.</summary>
    void ResetCheats();
    void SetCheatRoomRating(int rating);
}

/// <summary>Always provides the room's own rating, and ignores what testers set.</summary>
public sealed class ProdBotRatingProvider : IBotRatingProvider
{
    public int RoomRating { get; set; }

    public int GetRating() => RoomRating;

    public void SetRealRoomRating(int rating) => RoomRating = rating;

    public void ResetCheats() { }

    public void SetCheatRoomRating(int rating) { }
}

/// <summary>Lets a tester choose the rating, to play against bots of any skill.</summary>
public sealed class DebugBotRatingProvider : IBotRatingProvider
{
    public int RoomRating { get; set; }
    public bool UseDebugRoomRating { get; set; }
    public int DebugRoomRating { get; set; }
    public int UsedRoomRating => UseDebugRoomRating ? DebugRoomRating : RoomRating;

    public int GetRating() => UsedRoomRating;

    public void SetRealRoomRating(int rating) => RoomRating = rating;

    public void ResetCheats() => UseDebugRoomRating = false;

    public void SetCheatRoomRating(int rating)
    {
        DebugRoomRating = rating;
        UseDebugRoomRating = true;
    }
}
