package com.quorvel.phone;

import com.getcapacitor.JSObject;
import java.io.ByteArrayOutputStream;
import java.io.File;
import java.io.FileInputStream;
import java.io.FileOutputStream;
import java.io.IOException;
import java.io.InputStream;
import java.io.OutputStream;
import java.net.HttpURLConnection;
import java.net.URL;
import java.nio.charset.StandardCharsets;
import java.util.Iterator;

/** One question to a server. */
final class Request {

    /** For each silence of the server. Pages have limits of their own. */
    private static final int TIMEOUT = 60_000;

    private final HttpURLConnection connection;

    Request(String url, String method, JSObject headers) throws IOException {
        connection = (HttpURLConnection) new URL(url).openConnection();
        connection.setRequestMethod(method);
        connection.setConnectTimeout(TIMEOUT);
        connection.setReadTimeout(TIMEOUT);
        for (Iterator<String> names = headers.keys(); names.hasNext(); ) {
            String name = names.next();
            connection.setRequestProperty(name, headers.getString(name));
        }
    }

    JSObject send(String text) throws IOException {
        byte[] content = text.getBytes(StandardCharsets.UTF_8);
        connection.setDoOutput(true);
        // Otherwise the phone keeps it, and sends it once more when the line breaks: an order would be paid twice.
        connection.setFixedLengthStreamingMode(content.length);
        try (OutputStream server = connection.getOutputStream()) {
            server.write(content);
        }
        return answer();
    }

    JSObject send(File file) throws IOException {
        connection.setDoOutput(true);
        // Otherwise all of it would be held in the memory first.
        connection.setFixedLengthStreamingMode(file.length());
        try (InputStream content = new FileInputStream(file); OutputStream server = connection.getOutputStream()) {
            copy(content, server);
        }
        return answer();
    }

    /** Tells whether all of the answer is in the file. Otherwise none of it is. */
    boolean download(File file) throws IOException {
        if (connection.getResponseCode() != HttpURLConnection.HTTP_OK) {
            connection.disconnect();
            return false;
        }
        file.getParentFile().mkdirs();
        try (InputStream server = connection.getInputStream(); OutputStream content = new FileOutputStream(file)) {
            copy(server, content);
            return true;
        } catch (IOException error) {
            // It may have filled the phone.
            file.delete();
            return false;
        }
    }

    private JSObject answer() throws IOException {
        int status = connection.getResponseCode();
        ByteArrayOutputStream text = new ByteArrayOutputStream();
        try (InputStream server = status < 400 ? connection.getInputStream() : connection.getErrorStream()) {
            if (server != null) copy(server, text);
        }
        return new JSObject().put("status", status).put("text", text.toString("UTF-8"));
    }

    private static void copy(InputStream from, OutputStream to) throws IOException {
        byte[] piece = new byte[16_384];
        for (int length = from.read(piece); length >= 0; length = from.read(piece)) to.write(piece, 0, length);
    }
}
