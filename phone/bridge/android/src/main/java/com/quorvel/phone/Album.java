package com.quorvel.phone;

import android.content.ContentResolver;
import android.content.ContentValues;
import android.graphics.BitmapFactory;
import android.net.Uri;
import android.os.Build;
import android.provider.MediaStore.Images.Media;
import java.io.IOException;
import java.io.OutputStream;

/** The phone's pictures. */
final class Album {

    private final ContentResolver resolver;

    Album(ContentResolver resolver) {
        this.resolver = resolver;
    }

    void add(byte[] picture) throws IOException {
        ContentValues facts = new ContentValues();
        facts.put(Media.DISPLAY_NAME, "图片-" + System.currentTimeMillis());
        facts.put(Media.MIME_TYPE, typeOf(picture));
        // Until all of it is there, nobody else sees it.
        if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.Q) facts.put(Media.IS_PENDING, 1);
        Uri entry = resolver.insert(Media.EXTERNAL_CONTENT_URI, facts);
        if (entry == null) throw new IOException("no entry");
        try {
            write(picture, entry);
        } catch (IOException | RuntimeException error) {
            resolver.delete(entry, null, null);
            throw error;
        }
    }

    private void write(byte[] picture, Uri entry) throws IOException {
        try (OutputStream file = resolver.openOutputStream(entry)) {
            if (file == null) throw new IOException("no file");
            file.write(picture);
        }
        if (Build.VERSION.SDK_INT < Build.VERSION_CODES.Q) return;
        ContentValues finished = new ContentValues();
        finished.put(Media.IS_PENDING, 0);
        if (resolver.update(entry, finished, null, null) == 0) throw new IOException("entry is gone");
    }

    /** Servers call pictures all sorts of things, so their content tells. */
    private static String typeOf(byte[] picture) throws IOException {
        BitmapFactory.Options facts = new BitmapFactory.Options();
        facts.inJustDecodeBounds = true;
        BitmapFactory.decodeByteArray(picture, 0, picture.length, facts);
        if (facts.outMimeType == null) throw new IOException("not a picture");
        return facts.outMimeType;
    }
}
