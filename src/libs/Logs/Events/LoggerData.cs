namespace Kestro.Logs;

public partial class BaseEventLogger
{
    public sealed class LoggerData
    {
        long _eventId;
        public IAnalyticsDataSaver? dataSaver;

        /// <param name="Text">The line in the file.</param>
        public sealed record Event(long Id, string Text, string Etype);

        public List<Event> Events { get; } = [];

        /// <summary>Last number that was used. It is saved at each change.</summary>
        public long eventId
        {
            get => _eventId;
            set
            {
                _eventId = value;
                dataSaver?.SetLastEventID(value);
            }
        }

        public void LoadEventId() => _eventId = Math.Max(_eventId, dataSaver?.GetLastEventID() ?? 0);

        public void Clear()
        {
            Events.Clear();
            eventId = 0;
        }
    }
}
